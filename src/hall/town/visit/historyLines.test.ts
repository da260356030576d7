import { expect, test } from 'vitest';
import { D } from '../../../core/config/D.ts';
import type { TargetTown } from '../../../core/wire/hall/town.ts';
import { historyLines } from './historyLines.ts';

D.roomRule = { 7: { rulename: '血战到底', roomname: '新手场' }, 8: { rulename: '血战到底' } } as never;

const noEvents = { roomid: -1, att_count_all: 0, att_count_suss: 0, tuxi_count: 0, tuxi_hammer: 0 };
const attacked = { att_count_all: 3, att_count_suss: 1 };
const raided = { tuxi_count: 2, tuxi_hammer: 15 };
const ATTACKED = '该玩家最近攻击了你3次，拆了你1个房子！';
const RAIDED = '该玩家最近突袭了你2次，总共获得了15个锤子！';

test.each([
  [
    'names the room in which the other player made this one go bankrupt',
    0,
    2,
    { roomid: 7 },
    ['该玩家最近赢了你极多，并在【血战到底-新手场】中将你打破产！'],
  ],
  ['leaves out a room without a name', 0, 1, { roomid: 8 }, ['该玩家最近赢了你最多！']],
  [
    'describes a low rank, and attacks rather than raids',
    0,
    6,
    { roomid: 0, ...attacked, ...raided },
    ['该玩家最近赢了你一些！', ATTACKED],
  ],
  [
    'describes the wins of a player without a rank in the list',
    0,
    -1,
    { roomid: 0, ...raided },
    ['该玩家最近赢了你很多！', RAIDED],
  ],
  ['leaves out wins if there were none', 0, 1, raided, [RAIDED]],
  ['describes an attacker who hasn’t done anything yet', 1, 1, {}, ['该玩家最近攻击了你0次，拆了你0个房子！']],
  [
    'describes a raider who has also won',
    2,
    1,
    { roomid: 0, ...attacked, ...raided },
    [RAIDED, '该玩家最近赢了你很多！'],
  ],
  ['describes a raider who has also attacked', 2, 1, { ...attacked, ...raided }, [RAIDED, ATTACKED]],
  ['shows nothing without a list', -1, 1, { roomid: 0, ...attacked }, []],
])('%s', (_case, page, rank, town, lines) => {
  expect(historyLines(page, rank, { ...noEvents, ...town } as TargetTown)).toEqual(lines);
});
