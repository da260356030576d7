import type { StarBox } from '../../../core/wire/hall/town.ts';
import { registerPictures } from '../../../engine/assets/pictures.ts';
import type { Node } from '../../../engine/Node.ts';
import { trackLatest } from '../../../engine/trackLatest.ts';
import type { Label } from '../../../engine/widgets/Label.ts';
import { hub } from '../../../hub.ts';
import type { UiFrmBase } from '../../../ui/forms/UiFrmBase.ts';
import { group, image, text } from '../../../ui/kit/elements/basic.ts';
import { countDownTo } from '../../../ui/kit/elements/countDownTo.ts';
import { dot } from '../../../ui/kit/elements/marks.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import type { CardColors } from '../../main/cardSkin.ts';
import { priceBtn, showPrice } from '../../widgets/priceBtn.ts';
import { BoxState, TownItemID } from '../rules/kinds.ts';
import type { StarBoxRow } from '../rules/tables.ts';
import { paintStar } from '../views/starCard.ts';
import { BOX_HEIGHT, boxFace, showBoxFace } from './boxFace.ts';
import { resetWords } from './waits.ts';

/** Picture of a card star, the currency that players get for spare cards. */
export const CARD_STAR = 'town_cards://star';
registerPictures({
  [CARD_STAR]: { width: 64, height: 64, source: (canvas) => paintStar(canvas, 32, 34, 26) },
});

const BOX_WIDTH = 350;
/**
 * Names, descriptions and colors of the star boxes (boxes of cards that are opened with card stars). The index is the
 * box's slot, as returned by `slotOf`.
 */
const BOX_TYPES: readonly { name: string; info: string; colors: CardColors }[] = [
  { name: '星光牌箱', info: '内含2张卡牌', colors: ['#A8E4FF', '#3E9BEA', '#1B5FB8', '#0C2F6B'] },
  { name: '月华牌箱', info: '内含3张卡牌，必有高星', colors: ['#E9C2FF', '#A35BE0', '#6A2BB0', '#37105F'] },
  { name: '日曜牌箱', info: '内含5张卡牌，必有最高星', colors: ['#FFC58A', '#EE6B3A', '#A82A1A', '#5E1206'] },
];
const buttonPlace = { at: [0, -138], size: [230, 62], hidden: true } as const;

/** A box of cards that is opened with card stars and then can't be opened again for some time. */
export const starBox = group(
  { size: [BOX_WIDTH, BOX_HEIGHT] },
  {
    ...boxFace(BOX_WIDTH),
    'infoBg@Label': text('', { at: [0, -72], size: [320, 30], fit: 'shrink', fontSize: 22, color: INK.cream }),
    'lock@': image('art://game-lock', { at: [0, 44], size: [132, 112], hidden: true }),
    'lockTxt@Label': text('', { at: [0, -110], fontSize: 24, weight: 700, color: INK.cream, hidden: true }),
    'reset@': priceBtn(buttonPlace),
    'open@': priceBtn(buttonPlace),
    'redpot@': dot({ at: [112, -112], hidden: true }),
  },
);

/** Index of a star box among the three kinds, from 0. */
export const slotOf = ({ Id }: StarBoxRow): number => (Id % 10) - 1;
export const starBoxOf = ({ Id }: StarBoxRow) =>
  hub.townBaseManager.townBoxLst.find(({ starbox_id }) => starbox_id === Id);

/** Shows a star box. If the box can't be opened again yet, `shop` runs the countdown. */
export function showStarBox(shop: UiFrmBase, cell: Node, row: StarBoxRow): void {
  const { infoBg: infoLabel } = fieldsOf(cell, starBox);
  const slot = slotOf(row);
  const { name, info, colors } = BOX_TYPES[slot]!;

  // `box` is undefined until the server's data has arrived.
  const box = starBoxOf(row);
  const isLocked = box?.state === BoxState.LOCKED;
  const isCooling = box?.state === BoxState.COOLING;

  const picture = `art://town-box-${slot + 1}-${isCooling ? 'open' : 'closed'}`;
  showBoxFace(cell, { name, picture, colors });
  showLock(cell, row, isLocked);
  showButtons(cell, row, box?.state);
  infoLabel.node.active = !!box && !isLocked;

  if (isCooling) {
    showWaitingTime(shop, cell, row, box);
  } else {
    stopCountdown(infoLabel);
    infoLabel.text = info;
  }
}

/** Stops the countdown in a label, which only runs as long as nothing else calls `trackLatest` for the label. */
function stopCountdown(label: Label): void {
  trackLatest(label);
}

/** Shows a countdown until the box can be opened again, and then shows the box as ready. */
function showWaitingTime(shop: UiFrmBase, cell: Node, row: StarBoxRow, box: StarBox): void {
  const onReady = () => {
    box.state = BoxState.READY;
    box.remain_time = 0;
    showStarBox(shop, cell, row);
  };

  const { infoBg: infoLabel } = fieldsOf(cell, starBox);
  const startTime = hub.townBaseManager.recvShopTime[slotOf(row)]!;
  const endTime = startTime + box.remain_time;
  countDownTo(shop, infoLabel, endTime, { write: resetWords, done: onReady });
}

function showLock(cell: Node, { condition }: StarBoxRow, isLocked: boolean): void {
  const { boxBg, imgSpr, lock, lockTxt } = fieldsOf(cell, starBox);
  boxBg.grey = isLocked;
  imgSpr.grey = isLocked;
  lock.active = isLocked;
  lockTxt.node.active = isLocked;
  lockTxt.text = `小镇${condition}级后解锁`;
}

/** Shows the button that opens the box, or the one that ends its waiting time. A locked box has neither. */
function showButtons(cell: Node, row: StarBoxRow, state: number | undefined): void {
  const { reset, open, redpot } = fieldsOf(cell, starBox);
  const { exchange: priceInStars, refresh: hammersToEndWaiting } = row;

  const priceInHammers = { currency: TownItemID.TownItem_Chuizi, goods_price: hammersToEndWaiting };
  reset.active = state === BoxState.COOLING;
  showPrice(reset, priceInHammers, { after: ' 重置' });

  const isReady = state === BoxState.READY;
  const isAffordable = hub.townBaseManager.boxStar >= priceInStars;
  open.active = isReady;
  redpot.active = isReady && isAffordable;

  // Card stars aren't an item, so there is no `currency` for them. The price has its own picture and text instead.
  const price = { icon: CARD_STAR, words: `${priceInStars}` };
  showPrice(open, { currency: 0, goods_price: priceInStars }, { isGreyedOut: !isAffordable, price });
}
