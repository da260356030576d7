/*
 * Defines the list row for a finished friend room and fills it from a record. Each row is built
 * with a fixed set of player cells, and filling it shows as many as the room had players. What the
 * detail button does is left to the caller, while copying the report is handled here.
 */
import { formatDate } from '../../../core/tools/times.ts';
import type { FriendsRecord } from '../../../core/wire/hall/friendsRooms.ts';
import type { Node } from '../../../engine/Node.ts';
import { copyReport, formatPoints } from '../../../services/friends/report.ts';
import { showPlayer } from '../../../services/player/showPlayer.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { group, image, text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { nick } from '../../../ui/kit/elements/nick.ts';
import { numberedKids } from '../../../ui/kit/elements/rows.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';

/**
 * Number of cells built in each row. Players beyond the fourth would not be shown.
 */
const SEAT_COUNT = 4;
/** Value of `play_type` if the room's length is counted in rounds instead of hands. */
const COUNTS_ROUNDS = 2;
const smallText = { anchor: [0, 0.5], fontSize: 20, color: INK.second } as const;

const playerCell = group(
  { size: [160, 60] },
  {
    'head@Sprite': image('art://face-01', { at: [-56, 0], size: [48, 48] }),
    'nick@Label': nick(112, { at: [-26, 13], anchor: [0, 0.5], fontSize: 20 }),
    'score@Label': text('', { at: [-26, -14], anchor: [0, 0.5], fontSize: 24, weight: 900 }),
  },
);

/**
 * The player cells are 168 apart, with their centers at -322, -154, 14 and 182. The last one is
 * 160 wide and so ends at 262, just before the buttons, which begin at 282. Wider cells or a
 * larger step would run into them.
 */
export const recordRow = rowCard(
  { size: [844, 124] },
  {
    'time@Label': text('', { at: [-400, 36], ...smallText }),
    'jushu@Label': text('', { at: [-190, 36], ...smallText }),
    'pNum@Label': text('', { at: [-120, 36], ...smallText }),
    'bf_pwd@Label': text('', { at: [-60, 36], ...smallText }),
    'players@': numberedKids(SEAT_COUNT, () => playerCell, { at: [-322, -20], step: [168, 0] }),
    'copy@': btn('复制', { at: [344, 28], size: [124, 46], color: 'paper', fontSize: 22 }),
    'detail@': btn('详情', { at: [344, -28], size: [124, 46], fontSize: 22 }),
  },
);

const GAIN_COLOR = '#DD6A4F';
const LOSS_COLOR = '#4391F1';

/** Fills a list row with a finished friend room: its end, its length and each player's score. */
export function showRecord(node: Node, record: FriendsRecord, onDetailClick: () => void): void {
  const row = fieldsOf(node, recordRow);
  const { user_list: players, end_time, play_type: lengthUnit, max_jushu: length, bf_pwd: roomNumber } = record;

  row.time.text = formatDate('yyyy-MM-dd hh:mm', end_time * 1000);
  // A length of 4 reads 4圈 if it is counted in rounds, and 4局 for every other `play_type`.
  row.jushu.text = `${length}${lengthUnit === COUNTS_ROUNDS ? '圈' : '局'}`;
  row.pNum.text = `${players.length}人`;
  row.bf_pwd.text = `房号 ${roomNumber}`;

  // Goes through the cells instead of the players, so that with three players the fourth cell is
  // switched off. `active` is set in both cases, so a cell hidden for one record appears again
  // when the same row is filled with four players.
  for (const [index, cell] of row.players.children.entries()) {
    const player = players[index];
    cell.active = !!player;
    if (player) showPlayerScore(cell, player);
  }

  // Both handlers belong to this record, so they have to be set each time the row is filled.
  UIEventListener.Get(row.detail).Click(onDetailClick);
  UIEventListener.Get(row.copy).Click(() => void copyReport(record, players));
}

function showPlayerScore(cell: Node, { user_id, score: points }: FriendsRecord['user_list'][number]): void {
  const { head, nick: name, score } = fieldsOf(cell, playerCell);
  score.text = formatPoints(points);
  // A score of 0 gets the gain color, because only negative points count as a loss.
  score.color = points < 0 ? LOSS_COLOR : GAIN_COLOR;
  // Not awaited, so the score is already set while the picture and name may follow later.
  void showPlayer(user_id, { head, name });
}
