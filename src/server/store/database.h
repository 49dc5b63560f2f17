#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace server {

// One file of tables. Values reach SQL only as bound parameters. What a finished transaction wrote survives the
// death of the process at any moment; a fault throws std::runtime_error.
class Database {
public:
    explicit Database(const std::string& file);
    ~Database();
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    // A running statement: read rows with Next, or let it finish by its end.
    class Rows {
    public:
        explicit Rows(Database& database, sqlite3_stmt* statement) : database(database), statement(statement) {}
        ~Rows();
        Rows(const Rows&) = delete;
        bool Next();
        std::string Text(int column) const;
        int64_t Whole(int column) const;

    private:
        Database& database;
        sqlite3_stmt* statement;
    };

    template <class... Values>
    void Run(const char* sql, const Values&... values)
    {
        Select(sql, values...).Next();
    }
    template <class... Values>
    Rows Select(const char* sql, const Values&... values)
    {
        sqlite3_stmt* statement = Prepare(sql);
        int at = 0;
        (Bind(statement, ++at, values), ...);
        return Rows(*this, statement);
    }

    // How long a write waits when another program has locked the file: all players wait with it.
    void WaitNoLongerThan(std::chrono::milliseconds most) { patience = most; }

    // What the memory learns of a write, and what others are told: as soon as the outermost open transaction is on
    // disk, and never if it fails.
    void OnceWritten(std::function<void()> then);

private:
    friend class Transaction;
    static int StillWait(void* database, int times);
    void Tell(const std::function<void()>& written) const;
    sqlite3_stmt* Prepare(const char* sql);
    void Bind(sqlite3_stmt* statement, int at, std::string_view text);
    void Bind(sqlite3_stmt* statement, int at, int64_t whole);
    [[noreturn]] void Fail(const char* doing) const;

    sqlite3* file = nullptr;
    std::map<std::string, sqlite3_stmt*, std::less<>> prepared;
    std::chrono::milliseconds patience{10'000};
    std::chrono::steady_clock::time_point gaveUp;
    int open = 0; // transactions inside one another count as the outermost
    std::vector<std::function<void()>> toldWhenWritten;
};

// All or nothing: what isn't committed when the scope ends never happened.
class Transaction {
public:
    explicit Transaction(Database& database);
    ~Transaction();
    Transaction(const Transaction&) = delete;
    void Commit();

private:
    Database& database;
    bool committed = false, closed = false;
};

} // namespace server
