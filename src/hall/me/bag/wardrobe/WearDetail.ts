import { D } from '../../../../core/config/D.ts';
import { kPreviewFrom } from '../../../../core/constants/dress.ts';
import type { Node } from '../../../../engine/Node.ts';
import { shortDressNameOf } from '../../../../services/player/items.ts';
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
import { dressStatus } from './dressCell.ts';
import { bestOffer, offerPrice, offersOf } from './dressOffers.ts';
import { isSameWearable, type Wearable } from './shelves.ts';
import { timeLeftText } from './timeLeft.ts';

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

  /** `equip` is called when the player taps the button to equip the selected skin. */
  constructor(
    private readonly node: Node,
    equip: (wearable: Wearable) => void,
  ) {
    this.parts = fieldsOf(node, wearCard);
    this.stage = new DressStage(this.parts.stage, kPreviewFrom.BACKPACK);
    UIEventListener.Get(this.parts.btnUse).Click(() => {
      if (this.wearable) equip(this.wearable);
    });
    UIEventListener.Get(this.parts.btnBuy).Click(() => this.buy());
  }

  show(wearable: Wearable | null): void {
    const previous = this.wearable;
    this.wearable = wearable;
    this.node.active = !!wearable;
    if (!wearable) return;

    // The preview is only drawn again if the skin is a different one. Everything else may have changed, because the
    // same skin may have been bought or equipped since.
    const isOtherSkin = !isSameWearable(wearable, previous);
    if (isOtherSkin) this.showPreview(wearable);

    const { isOwned, isWorn } = wearable;
    this.parts.btnUse.active = isOwned && !isWorn;
    this.parts.inUse.active = isOwned && isWorn;
    if (isOwned) this.showValidity(wearable);
    else this.showOffers(wearable);
  }

  private showValidity({ until }: Wearable): void {
    const { term, btnBuy, ways } = this.parts;
    term.text = `有效期：${timeLeftText(until)}`;
    btnBuy.active = false;
    ways.text = '';
  }

  /** Shows the best offer for a skin, or how else the player can get it. */
  private showOffers(wearable: Wearable): void {
    const { term: hint, btnBuy, ways: offerCount } = this.parts;
    const dress = D.itemDress[wearable.dressId];
    const offers = wearable.canBuy ? offersOf(wearable.dressId) : [];
    offerCount.text = offers.length > 1 ? `共${offers.length}种获取方式` : '';

    const offer = bestOffer(offers);
    btnBuy.active = !!offer;
    if (!offer) {
      hint.text = dress?.buydescribe || dressStatus(wearable).words;
      return;
    }

    showPrice(btnBuy, offer, { price: offerPrice(offer, dress) });
    hint.text = '';
  }

  private showPreview({ dressId, voice }: Wearable): void {
    const { seenName, about } = this.parts;
    seenName.text = shortDressNameOf(dressId);
    about.text = voice ? `可用于：${D.gameInfo[voice.game]?.name ?? ''}` : descriptionOf(dressId);
    this.stage.show(dressId, undefined);
  }

  private buy(): void {
    const { dressId } = this.wearable!;
    showForm('uiBackpackBuyTips', dressId, offersOf(dressId));
  }
}

/** Returns the description of a skin, or that of the item that grants it. */
function descriptionOf(dressId: number): string {
  const [offer] = offersOf(dressId);
  const itemDescription = offer && D.itemList[offer.goods_reward]?.itemDes;
  return D.itemDress[dressId]!.dressDes || itemDescription || '';
}
