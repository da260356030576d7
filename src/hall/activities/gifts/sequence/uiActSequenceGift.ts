/*
 * Shows up to three packs as rising steps, where buying one unlocks the next. `draw` places the
 * cards and gets the state of each pack from `stepPackState`; `showStep` turns that state into a
 * note, a stamp and a button. The button is bound by `bindChainGoods` of the base class, which
 * makes it gray and explains why if the pack can't be bought.
 */
import type { Node } from '../../../../engine/Node.ts';
import { group, image } from '../../../../ui/kit/elements/basic.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { PAGE_SIZE } from '../../../../ui/rules/activityPage.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { packCard, showPack } from '../base/packCard.ts';
import { sequenceFormOf } from './chain.ts';
import { type SequencePack, type SequencePacks, stepPackState } from './standings.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActSequenceGift: uiActSequenceGift;
  }
}

const card = packCard('lake', [250, 302]);
/** The distances from one card to the next. Each card is higher than the one before. */
const CARD_OFFSET = { x: 276, y: 24 };
const PACK_COUNT = 3;

/**
 * The arrows stand halfway between the cards, at x -138 and 138, and rise by 24 like them. A
 * change to `CARD_OFFSET` needs new positions here, too.
 */
const page = giftPage(
  { size: PAGE_SIZE, color: 'lake', motif: 'hills', light: [-300, 170] },
  {
    figure: pulsingPicture('town-temple', { at: [-300, 164], size: [184, 184] }),
    title: offerTitle('步步高升', 'lake', { at: [-40, 196], fontSize: 52 }),
    'content@': group({ at: [0, -50] }, {}),
    arrow0: image('art://glyph-arrow-right', { at: [-138, -40], size: [44, 44], color: '#FFD964' }),
    arrow1: image('art://glyph-arrow-right', { at: [138, -16], size: [44, 44], color: '#FFD964' }),
  },
);

/** Sells three packs, each of which unlocks the next one. */
@giftWindow('hall_gifts_sequence://uiActSequenceGift', page, 'ui_act://uiActSequenceGift')
export class uiActSequenceGift extends sequenceFormOf(page) {
  declare currDetailData: SequencePacks;

  protected override draw({ goods_list = [] }: SequencePacks): void {
    const packs = goods_list.slice(0, PACK_COUNT);
    repeat(this.content, card, packs, (node, pack, index) => {
      // Gives -1, 0 and 1, so the cards stand at (-276, -24), (0, 0) and (276, 24). With fewer
      // packs the places stay the same, and the right end remains empty.
      const stepsFromMiddle = index - (PACK_COUNT - 1) / 2;
      node.setPosition(stepsFromMiddle * CARD_OFFSET.x, stepsFromMiddle * CARD_OFFSET.y);
      this.showStep(node, pack, stepPackState(goods_list, index));
    });
  }

  private showStep(node: Node, pack: SequencePack, state: ReturnType<typeof stepPackState>): void {
    const { goods_id, buy_limit: limit, buy_time: boughtCount = 0 } = pack;
    const { isBought, tip, opener } = state;

    // The later checks override the earlier ones. A pack with a limit of 2 that was bought once
    // shows 1/2. A sold-out pack has a tip as well, so `isBought` must be checked last, or its
    // note would ask for the previous pack.
    let note = `剩余购买次数：${limit - boughtCount}/${limit}`;
    if (tip) note = `需购买<color=#B4600E>${opener}</c>后解锁`;
    if (isBought) note = '';

    const button = showPack(node, goods_id, { note, done: isBought ? '已购买' : '' });
    // Needs the button that `showPack` returns, so the card has to be filled first.
    this.bindChainGoods(button, goods_id, tip);
    if (isBought) {
      button.node.active = false;
      fieldsOf(node, card).discountComp.node.active = false;
    }
  }
}
