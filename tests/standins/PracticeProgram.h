/*
 * Runs ./practice as a child process and talks to it through two pipes. The constructor blocks
 * until the child has printed its port, so a finished object has a server that listens. Commands
 * go to its standard input as lines, and the destructor closes that input and waits for the
 * process to end.
 */
#pragma once

#include <cstdio>
#include <fcntl.h>
#include <spawn.h>
#include <stdexcept>
#include <string>
#include <sys/wait.h>
#include <unistd.h>

// The practice server as a program of its own. It listens when this exists, and ends with it.
class PracticeProgram {
public:
    // Port 0 is a free one. Without a folder it forgets its players.
    explicit PracticeProgram(unsigned short port = 0, std::string folder = {})
    {
        int in[2], out[2];
        // Close-on-exec keeps the parent's pipe ends out of the child; holding the write end of
        // its own input, it would never see that input end. The duplicates made below lose the
        // flag and stay open.
        if (pipe2(in, O_CLOEXEC) != 0 || pipe2(out, O_CLOEXEC) != 0)
            throw std::runtime_error("no pipe");
        posix_spawn_file_actions_t files;
        posix_spawn_file_actions_init(&files);
        posix_spawn_file_actions_adddup2(&files, in[0], STDIN_FILENO);
        posix_spawn_file_actions_adddup2(&files, out[1], STDOUT_FILENO);
        char name[] = "./practice", portOption[] = "--port", folderOption[] = "--keep";
        std::string portText = std::to_string(port);
        // Without a folder the null in the fourth place ends the list early, and the folder after
        // it is not read.
        char* const arguments[] = { name, portOption, portText.data(),
            folder.empty() ? nullptr : folderOption, folder.data(), nullptr };
        const int failed = posix_spawn(&process_, name, &files, nullptr, arguments, environ);
        posix_spawn_file_actions_destroy(&files);
        close(in[0]);
        // With the parent's copy closed, a child that dies before naming its port ends the read
        // below instead of leaving it waiting.
        close(out[1]);
        commands_ = in[1];
        std::FILE* const said = fdopen(out[0], "r");
        const bool listens = failed == 0 && std::fscanf(said, "%hu", &port_) == 1;
        std::fclose(said);
        if (!listens)
            throw std::runtime_error("the practice server does not start");
    }
    ~PracticeProgram()
    {
        // Must come before the wait: the end of its input is what tells the program to finish.
        close(commands_);
        waitpid(process_, nullptr, 0);
    }
    PracticeProgram(const PracticeProgram&) = delete;
    PracticeProgram& operator=(const PracticeProgram&) = delete;

    unsigned short port() const { return port_; }
    // Such as "push mail.newMail" or "set info.gold 5".
    void command(const std::string& line)
    {
        if (write(commands_, (line + '\n').c_str(), line.size() + 1) < 0)
            throw std::runtime_error("the practice server is gone");
    }

private:
    pid_t process_ = 0;
    int commands_ = -1;
    unsigned short port_ = 0;
};
