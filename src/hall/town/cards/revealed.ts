import { D } from '../../../core/config/D.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import type { Vec2 } from '../../../engine/math.ts';
import type { CardRow } from '../../../services/player/rewards/rewards.ts';
import { placeInGrid } from '../../../ui/util/placeInGrid.ts';
import { CARD_SIZE } from './cardFrame.ts';

const MAX_IN_ROW = 5;
const CARD_GAP = 18;
const MAX_WIDTH = 1220;
/** Scale at which two rows of cards fit on the screen. */
const TWO_ROW_SCALE = 0.72;

/** IDs of cards are between these two numbers. */
const CARD_IDS = { above: 70_000, below: 80_000 };

const isCard = ({ prop_id }: Prop): boolean => prop_id > CARD_IDS.above && prop_id < CARD_IDS.below;

/** Splits a reward into cards, with one entry for each copy, and all other items. */
export function splitReward(items: readonly Prop[]): { cards: CardRow[]; others: Prop[] } {
  const cards = items.filter(isCard).flatMap(({ prop_id, prop_num }) => {
    const row = D.card[prop_id];
    return row ? Array<CardRow>(Number(prop_num)).fill(row) : [];
  });
  return { cards, others: items.filter((item) => !isCard(item)) };
}

/** Positions for `count` cards around the center: in one row, or smaller in two rows. */
export function arrangeCards(count: number): { scale: number; places: Vec2[] } {
  const rows = count > MAX_IN_ROW ? 2 : 1;
  const columns = Math.ceil(count / rows);
  const columnWidth = CARD_SIZE[0] + CARD_GAP;
  const rowHeight = CARD_SIZE[1] + CARD_GAP;
  const maxScale = rows > 1 ? TWO_ROW_SCALE : 1;
  const scale = Math.min(maxScale, MAX_WIDTH / (columns * columnWidth));

  const places: Vec2[] = [];
  for (let index = 0; index < count; index++) {
    const { column, row } = placeInGrid(index, count, columns);
    places.push({ x: scale * columnWidth * column, y: scale * rowHeight * row });
  }

  return { scale, places };
}
