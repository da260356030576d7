/*
 * Lays out the cell of a key box and fills it. `showKeyBox` combines the fixed row of the box with
 * the server's entry from `keyBoxOf` and the player's number of keys. It doesn't listen for
 * changes, so it has to be called again after the keys or `leftcard` have changed.
 */
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { countOf } from '../../../services/player/me.ts';
import { group, setText, text } from '../../../ui/kit/elements/basic.ts';
import { badge, dot } from '../../../ui/kit/elements/marks.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import type { CardColors } from '../../main/cardSkin.ts';
import { priceBtn, showPrice } from '../../widgets/priceBtn.ts';
import { TownItemID } from '../rules/kinds.ts';
import type { KeyBoxRow } from '../rules/tables.ts';
import { BOX_HEIGHT, boxFace, showBoxFace } from './boxFace.ts';

const BOX_WIDTH = 262;
/** Colors of the boxes of cards that are opened with keys. The index is the box's ID minus 1. */
const BOX_COLORS: readonly CardColors[] = [
  ['#C8F5A8', '#55B96A', '#1B6E45', '#0A3A2B'],
  ['#DDF2FF', '#6FB4EE', '#225FA8', '#0C2F6B'],
  ['#E8B4D4', '#A2527F', '#5A1F47', '#2E0C24'],
  ['#FFF0B0', '#F7B83A', '#B8600F', '#5A2604'],
];
const lineStyle = { size: [232, 28], fit: 'shrink', fontSize: 20, color: INK.cream } as const;

/** A box of cards that is opened with keys. */
export const keyBox = group(
  { size: [BOX_WIDTH, BOX_HEIGHT] },
  {
    ...boxFace(BOX_WIDTH),
    'leftCard@': badge('', 'red', { at: [0, -44], round: true, size: [130, 32], hidden: true }),
    'info1@Label': text('', { ...lineStyle, at: [0, -74] }),
    'info2@Label': text('', { ...lineStyle, at: [0, -100] }),
    'open@': priceBtn({ at: [0, -146], size: [190, 56] }),
    'redPot@': dot({ at: [90, -124], hidden: true }),
  },
);

/**
 * Returns the entry of the shared list itself, not a copy. `openKeyBox` relies on this when it
 * writes the new `leftcard`.
 */
export const keyBoxOf = ({ Id }: KeyBoxRow) => hub.townBaseManager.paiBoxLst.find(({ paibox_id }) => paibox_id === Id);

export function showKeyBox(cell: Node, row: KeyBoxRow): void {
  const { Id, box_name, box_text1, box_text2, exchange: priceInKeys } = row;
  const { leftCard, info1, info2, open, redPot } = fieldsOf(cell, keyBox);

  // IDs have to start at 1 and stay within `BOX_COLORS`: box 1 gets index 0, and a box 5 would
  // need a fifth set of colors.
  showBoxFace(cell, { name: box_name, picture: `art://town-deck-${Id}`, colors: BOX_COLORS[Id - 1]! });
  info1.text = box_text1;
  info2.text = box_text2;

  // `box` is undefined until the server's data has arrived.
  const box = keyBoxOf(row);
  const cardsLeft = box?.leftcard ?? 0;
  leftCard.active = !!box;
  setText(leftCard, `剩余${cardsLeft}张`);

  // Without the server's data `cardsLeft` is 0, so the button stays grey however many keys there
  // are. At a price of 3, exactly 3 keys are enough.
  const canOpen = cardsLeft !== 0 && countOf(TownItemID.TownItem_Key) >= priceInKeys;
  showPrice(open, { currency: TownItemID.TownItem_Key, goods_price: priceInKeys }, { isGreyedOut: !canOpen });
  redPot.active = canOpen;
}
