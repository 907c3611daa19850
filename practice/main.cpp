#include "practice/Server.h"

#include <cstdio>
#include <iostream>
#include <poll.h>
#include <unistd.h>

namespace {

constexpr int patience = 50; // milliseconds

// False when whoever started the server is gone.
bool listenToOwner(practice::Server& server)
{
    pollfd input = { STDIN_FILENO, POLLIN, 0 };
    if (poll(&input, 1, 0) <= 0)
        return true;
    std::string command;
    if (!std::getline(std::cin, command))
        return false;
    server.obey(command);
    return true;
}

} // namespace

// practice [--port N] [--keep FOLDER]
//
// Prints its port when it listens, and ends with its input: Ctrl-D, or the end of the program that started
// it.
int main(int argc, char** argv)
try {
    practice::Folders folders;
    unsigned short port = 0;
    for (int i = 1; i + 1 < argc; i += 2) {
        const std::string option = argv[i];
        if (option == "--port")
            port = static_cast<unsigned short>(std::stoi(argv[i + 1]));
        else if (option == "--keep")
            folders.kept = argv[i + 1];
    }
    std::setvbuf(stdin, nullptr, _IONBF, 0); // or a command could hide behind the one that was read with it
    practice::Server server(folders, port);
    std::cout << server.port() << std::endl;
    while (listenToOwner(server))
        server.serve(patience);
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
