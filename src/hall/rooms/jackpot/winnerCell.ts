/*
 * Provides the list of winners, its note and the function that fills its rows, shared by both
 * windows that show winners. A window creates the list and note in its layout, then passes
 * `winnerRenderer` with a room to the list's `show`. The renderer finds a row's parts through the
 * same `winnerRow` that the list was built from.
 */
import { formatItemNum, getBigRewardText } from '../../../core/tools/numbers.ts';
import { formatDate } from '../../../core/tools/times.ts';
import { pictureAt } from '../../../engine/assets/pictures.ts';
import type { Node } from '../../../engine/Node.ts';
import { showPlayer } from '../../../services/player/showPlayer.ts';
import type { Winner } from '../../../services/rooms/prizePools.ts';
import { currencyOf } from '../../../services/rooms/roomRows.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { nick } from '../../../ui/kit/elements/nick.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf, type NodeProps } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { type BadgeColor, badgePlate } from '../../../ui/kit/skins/parts.ts';

/** Colors by prize, starting with the smallest one. */
export const PRIZE_COLORS: readonly BadgeColor[] = ['jade', 'violet', 'gold', 'red'];

/**
 * The names before the @ are the ones that `showWinner` uses, so renaming one here requires a
 * change there.
 */
const winnerRow = rowCard(
  { size: [760, 76] },
  {
    'icon@Sprite': image('art://face-01', { at: [-336, 0], size: [54, 54] }),
    'playerName@Label': nick(160, { at: [-294, 12], anchor: [0, 0.5], fontSize: 24, weight: 700 }),
    'sp_vip@Sprite': image(null, { at: [-96, 12], size: [64, 27] }),
    'time@Label': text('', { at: [-294, -18], anchor: [0, 0.5], fontSize: 19, color: INK.second }),
    'jackBG@Sprite': image(badgePlate('jade', 40, false), { at: [40, 0], size: [148, 40] }),
    'jackType@Label': text('', {
      at: [40, 1],
      fontSize: 23,
      weight: 700,
      color: '#ffffff',
      outline: '#3A1430',
      outlineWidth: 5,
    }),
    'moneyIcon@Sprite': image('art://item-coin', { at: [170, 0], size: [36, 36] }),
    'money@Label': text('', { at: [198, 0], anchor: [0, 0.5], fontSize: 28, weight: 900, color: '#C8501A' }),
  },
);

export const winnerList = (place: NodeProps & { size: readonly [number, number] }) =>
  list({ ...place, item: winnerRow, gap: 8 });

export const winnerNote = (place: NodeProps = {}) => answerNote('暂无中奖记录', place);

/** Returns a function that fills a row with a winner of this room's jackpot. */
export const winnerRenderer = (room: number) => (node: Node, winner: Winner) => {
  // The room is bound once for the list, as a `Winner` doesn't contain it.
  showWinner(node, winner, room);
};

function showWinner(node: Node, { time, uid, gold, reward_type: prize }: Winner, room: number): void {
  const parts = fieldsOf(node, winnerRow);
  // The server's time is in seconds, while the date needs milliseconds.
  parts.time.text = formatDate('MM/dd hh:mm', time * 1000);
  // Not awaited: the rest of the row is filled without waiting for the player's data.
  void showPlayer(uid, { head: parts.icon, name: parts.playerName, vip: parts.sp_vip });

  // Prizes are numbered from 1, starting with the smallest one.
  parts.jackType.text = getBigRewardText(prize);
  // Prize 3 has index 2 and becomes gold. A number outside 1 to 4 finds no color and falls back to
  // jade.
  parts.jackBG.picture = badgePlate(PRIZE_COLORS[prize - 1] ?? 'jade', 40, false);

  // Amount and icon both come from the room's currency, so they have to be set together. Rows that
  // are used again would otherwise keep an old icon.
  const { item, icon } = currencyOf(room);
  parts.money.text = formatItemNum(item, gold, 0);
  parts.moneyIcon.picture = pictureAt(icon);
}
