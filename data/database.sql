-- The game's small database, which the client reads at its start.

-- Where accounts are checked: address, port, and two texts that other clients show. The practice server on this
-- machine listens here.
create table releaseloginserver(address text, port int, name text, region text);
insert into releaseloginserver values('127.0.0.1', 7640, 'practice', 'local');

-- The version that the servers are told, and the language: 0 simplified Chinese, 1 traditional, 2 English.
create table clientversion(version text, language int);
insert into clientversion values('1.0.1', 0);

-- The channel that this game is distributed through.
create table platformchannel(id int);
insert into platformchannel values(1);
