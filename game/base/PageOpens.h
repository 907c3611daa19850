#pragma once

namespace Base {

// The bus message that another page opens: [page]. Everybody hears it at once, before anything of the page is
// made.
constexpr int pageOpens = 5011;

} // namespace Base
