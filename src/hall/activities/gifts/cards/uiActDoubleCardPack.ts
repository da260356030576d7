import { D } from '../../../../core/config/D.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { serverTime } from '../../../../core/tools/serverTime.ts';
import { formatTime_obj } from '../../../../core/tools/times.ts';
import type { Node } from '../../../../engine/Node.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { giftFormOf } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { packCard, showPack } from '../base/packCard.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActDoubleCardPack: uiActDoubleCardPack;
  }
}

const cardLayout = packCard('plum', [232, 330]);

const page = giftPage(
  { size: [1040, 520], color: 'plum', motif: 'squares', light: [-370, 0] },
  {
    figure: pulsingPicture('item-card-double', { at: [-380, -10], size: [300, 300] }),
    title: offerTitle('加倍卡专场', 'plum', { at: [130, 198] }),
    'cards@': autoLayout({ at: [130, -44], layout: { spacingX: 14 } }, {}),
  },
);

interface RoomCard {
  /** The id of the goods, a pack of double cards. */
  shop_id: number;
  /** 1 if the player has bought this pack. */
  buy: number;
  expire_time?: number;
}

interface RoomCards {
  /** Despite its name, the levels of the rooms in which these packs are offered. */
  room_id: number[];
  /** Despite its name, the packs that are sold. */
  shop_id: RoomCard[];
}

export interface RoomCardsData {
  double_cards?: RoomCards[];
}

/** Sells packs of cards that double the score of a hand. Which packs are offered depends on the level of the room. */
@giftWindow('hall_gifts_cards://uiActDoubleCardPack', page)
export class uiActDoubleCardPack extends giftFormOf(page) {
  declare currDetailData: RoomCardsData;
  protected override readonly staysOpen = true;

  protected override draw({ double_cards = [] }: RoomCardsData): void {
    // If neither the requested nor the current level is known, the first packs are shown.
    const currentLevel = D.roomRule[globalData.goldSiteID]?.roomlve;
    const firstOfferedLevel = double_cards[0]?.room_id[0];
    const level = Number(this.requestedLevel ?? currentLevel ?? firstOfferedLevel);

    const cards = double_cards.find(({ room_id: levels }) => levels.includes(level))?.shop_id;
    if (!cards) {
      this.leave();
      return;
    }

    repeat(this.cards, cardLayout, cards.slice(0, 3), (node, card) => this.showCard(node, card));
  }

  /** The level of the room for which the window was opened. */
  private get requestedLevel(): string | undefined {
    return (this.parms.parms as { room_lv?: string } | undefined)?.room_lv;
  }

  private showCard(node: Node, { shop_id: goodsId, buy, expire_time }: RoomCard): void {
    const isBought = !!buy;
    const bonus = D.shopGoods[goodsId]?.goods_info;
    const note = isBought && expire_time ? timeLeftText(expire_time) : '';
    const button = showPack(node, goodsId, { bonus, note, done: isBought ? '已购买' : '' });
    this.bindGoods(button, goodsId, { isHidden: isBought });
  }
}

function timeLeftText(expireTime: number): string {
  const secondsLeft = Math.max(0, expireTime - Math.floor(serverTime.now() / 1000));
  const { d, hh, mm } = formatTime_obj(secondsLeft);
  return `剩余${d}天${hh}小时${mm}分`;
}
