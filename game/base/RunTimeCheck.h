#pragma once

// Logs how long something takes, while it is switched on.
namespace Base {

void setRunTime_Check_State(bool on);
bool getRunTime_Check_State();
void RunTime_Check_Begin(const char* tag);
void RunTime_Check_End(const char* tag);

} // namespace Base
