import { D } from '../../../core/config/D.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import type { Vec2 } from '../../../engine/math.ts';
import type { CardRow } from '../../../services/player/rewards/rewards.ts';
import { CARD } from './cardFrame.ts';

const MOST = 5;
const GAP = 18;
const ROOM = 1220;
/** Scale at which two rows of cards fit on the screen. */
const SMALL = 0.72;

const isCard = ({ prop_id }: Prop): boolean => prop_id > 70_000 && prop_id < 80_000;

/** Splits a reward into cards, with one entry for each copy, and all other items. */
export function sorted(items: readonly Prop[]): { cards: CardRow[]; others: Prop[] } {
  const cards = items.filter(isCard).flatMap(({ prop_id, prop_num }) => {
    const row = D.card[prop_id];
    return row ? Array<CardRow>(Number(prop_num)).fill(row) : [];
  });
  return { cards, others: items.filter((item) => !isCard(item)) };
}

/** Positions for `count` cards around the centre: in one row, or smaller in two rows. */
export function spread(count: number): { scale: number; places: Vec2[] } {
  const rows = count > MOST ? 2 : 1;
  const columns = Math.ceil(count / rows);
  const [across, down] = [CARD[0] + GAP, CARD[1] + GAP];
  const scale = Math.min(rows > 1 ? SMALL : 1, ROOM / (columns * across));
  const places = Array.from({ length: count }, (_, at) => {
    const row = Math.floor(at / columns);
    const inRow = Math.min(columns, count - row * columns);
    return { x: scale * across * ((at % columns) - (inRow - 1) / 2), y: scale * down * ((rows - 1) / 2 - row) };
  });
  return { scale, places };
}
