import { D } from '../../../../core/config/D.ts';
import { kPreviewFrom } from '../../../../core/constants/dress.ts';
import type { Node } from '../../../../engine/Node.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../../ui/forms/showForm.ts';
import { text } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { stamp } from '../../../../ui/kit/elements/stamp.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { DressStage } from '../../../shop/DressStage.ts';
import { previewParts } from '../../../shop/OfferDetail.ts';
import { priceBtn, showPrice } from '../../../widgets/priceBtn.ts';
import { dressNameOf, dressStatus } from './dressCell.ts';
import { bestOffer, offerPrice, offersOf } from './dressOffers.ts';
import type { Wearable } from './shelves.ts';
import { equipWearable } from './wear.ts';

const buttonStyle = { at: [0, -150], size: [240, 66] } as const;

export const wearCard = card(
  { size: [380, 466], hidden: true },
  {
    ...previewParts,
    'term@Label': text('', { at: [0, -82], size: [340, 30], fit: 'shrink', fontSize: 22, weight: 700 }),
    'btnUse@': btn('使用', buttonStyle),
    'inUse@': stamp('使用中', { at: [0, -150], side: 104, color: 'jade' }),
    'btnBuy@': priceBtn(buttonStyle),
    'ways@Label': text('', { at: [0, -204], fontSize: 20, color: INK.faded }),
  },
);

/** Details of the selected skin, with buttons to equip or buy it. */
export class WearDetail {
  private readonly parts;
  private readonly stage: DressStage;
  private wearable: Wearable | null = null;

  constructor(private readonly node: Node) {
    this.parts = fieldsOf(node, wearCard);
    this.stage = new DressStage(this.parts.stage, kPreviewFrom.BACKPACK);
    UIEventListener.Get(this.parts.btnUse).Click(() => void (this.wearable && equipWearable(this.wearable)));
    UIEventListener.Get(this.parts.btnBuy).Click(() => this.buy());
  }

  show(wearable: Wearable | null): void {
    const previous = this.wearable;
    this.wearable = wearable;
    this.node.active = !!wearable;
    if (!wearable) return;
    // Only redraw the preview if the skin is a different one. Everything else may have changed, because the same skin
    // may have been bought or equipped since.
    if (previous?.dressId !== wearable.dressId || previous.voice?.game !== wearable.voice?.game)
      this.showDress(wearable);
    const { term, btnUse, inUse, btnBuy, ways } = this.parts;
    const { isOwned, isWorn, canBuy, dressId } = wearable;
    const offers = canBuy && !isOwned ? offersOf(dressId) : [];
    const best = bestOffer(offers);
    const howToGet = best ? '' : D.itemDress[dressId]?.buydescribe || dressStatus(wearable).words;
    term.text = isOwned ? `有效期：${dressStatus({ ...wearable, voice: undefined }).words}` : howToGet;
    btnUse.active = isOwned && !isWorn;
    inUse.active = isOwned && isWorn;
    btnBuy.active = !!best;
    ways.text = offers.length > 1 ? `共${offers.length}种获取方式` : '';
    if (best) showPrice(btnBuy, best, { price: offerPrice(best, D.itemDress[dressId]) });
  }

  private showDress({ dressId, voice }: Wearable): void {
    const { seenName, about } = this.parts;
    const [offer] = offersOf(dressId);
    seenName.text = dressNameOf(dressId);
    about.text = voice
      ? `可用于：${D.gameInfo[voice.game]?.name ?? ''}`
      : D.itemDress[dressId]!.dressDes || D.itemList[offer?.goods_reward ?? 0]?.itemDes || '';
    this.stage.show(dressId, undefined);
  }

  private buy(): void {
    const { dressId } = this.wearable!;
    void showForm('uiBackpackBuyTips', dressId, offersOf(dressId));
  }
}
