/*
 * Runs historyLines on a table of cases and compares the returned texts, including their order. A
 * case states just the list, the rank and the town fields that matter to it; the test body fills
 * in the rest.
 */
import { expect, test } from 'vitest';
import { D } from '../../../core/config/D.ts';
import type { TargetTown } from '../../../core/wire/hall/town.ts';
import { FriendList } from '../service/friends.ts';
import { historyLines } from './historyLines.ts';

// Room 8 has no roomname, so its bankruptcy text stays empty. Room 0 is absent, which exercises
// the fallback for an unknown room.
D.roomRule = { 7: { rulename: '血战到底', roomname: '新手场' }, 8: { rulename: '血战到底' } } as never;

/**
 * The roomid has to be -1 here, because 0 already counts as a win.
 */
const noEvents = { roomid: -1, att_count_all: 0, att_count_suss: 0, tuxi_count: 0, tuxi_hammer: 0 };
const attacked = { att_count_all: 3, att_count_suss: 1 };
const raided = { tuxi_count: 2, tuxi_hammer: 15 };
const ATTACKED = '该玩家最近攻击了你3次，拆了你1个房子！';
const RAIDED = '该玩家最近突袭了你2次，总共获得了15个锤子！';

const { WINNERS, ATTACKERS, RAIDERS } = FriendList;

test.each([
  {
    behaviour: 'names the room in which the other player made this one go bankrupt',
    list: WINNERS,
    rank: 2,
    town: { roomid: 7 },
    lines: ['该玩家最近赢了你极多，并在【血战到底-新手场】中将你打破产！'],
  },
  {
    behaviour: 'leaves out a room without a name',
    list: WINNERS,
    rank: 1,
    town: { roomid: 8 },
    lines: ['该玩家最近赢了你最多！'],
  },
  {
    behaviour: 'describes a low rank, and attacks rather than raids',
    list: WINNERS,
    rank: 6,
    town: { roomid: 0, ...attacked, ...raided },
    lines: ['该玩家最近赢了你一些！', ATTACKED],
  },
  {
    behaviour: 'describes the wins of a player without a rank in the list',
    list: WINNERS,
    rank: -1,
    town: { roomid: 0, ...raided },
    lines: ['该玩家最近赢了你很多！', RAIDED],
  },
  { behaviour: 'leaves out wins if there were none', list: WINNERS, town: raided, lines: [RAIDED] },
  {
    behaviour: 'describes an attacker who hasn’t done anything yet',
    list: ATTACKERS,
    town: {},
    lines: ['该玩家最近攻击了你0次，拆了你0个房子！'],
  },
  {
    behaviour: 'describes a raider who has also won',
    list: RAIDERS,
    town: { roomid: 0, ...attacked, ...raided },
    lines: [RAIDED, '该玩家最近赢了你很多！'],
  },
  {
    behaviour: 'describes a raider who has also attacked',
    list: RAIDERS,
    town: { ...attacked, ...raided },
    lines: [RAIDED, ATTACKED],
  },
  { behaviour: 'shows nothing without a list', list: -1, town: { roomid: 0, ...attacked }, lines: [] },
])('the history with the other player in a visited town $behaviour', ({ list, rank = 1, town, lines }) => {
  // The case's town is spread last so that its values replace those of noEvents. Without a rank, a
  // case gets 1, yet the raider who has also won is described with 很多 instead of 最多, since ranks
  // count just for WINNERS.
  expect(historyLines(list, rank, { ...noEvents, ...town } as TargetTown)).toEqual(lines);
});
