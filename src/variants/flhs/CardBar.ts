import { currencyOfItem } from '../../core/config/currencies.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { showErrorCode } from '../../core/tools/errorMessages.ts';
import { OneAtATime } from '../../core/tools/OneAtATime.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { COINS } from '../../services/player/items.ts';
import { countOf } from '../../services/player/me.ts';
import { isPlayingHere } from '../../table/client/mjClientBase.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { btn, setSubtitle } from '../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf, withOwnFields } from '../../ui/kit/layout.ts';
import { canHoldMore, costRow } from './cardRows.ts';
import { CARD_KINDS, CARD_PICTURES, SUMMON_ITEM_TYPE } from './cards.ts';
import { flhsData } from './flhsData.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameflhsSkill: CardBar;
  }
}

const CARD_SIZE = [36, 50] as const;
/** How far to the left the bar starts when it slides in. */
const OFFSCREEN_DISTANCE = 360;
/** Error code if the player can't summon any more cards in this hand. */
const LIMIT_REACHED = 1113003;
/** How long further taps are ignored, in milliseconds, because an accidental one would also be charged. */
const COOLDOWN = 1000;

const createCard = (kind: number) =>
  group(
    { size: CARD_SIZE },
    {
      'img0@': image(`art://${CARD_PICTURES[kind]}`, { size: CARD_SIZE }),
      'count@Label': text('', {
        at: [13, -16],
        fontSize: 22,
        weight: 900,
        color: '#ffffff',
        outline: '#7C0F18',
        outlineWidth: 6,
      }),
    },
  );

export const barLayout = screen({
  'bar@': darkPanel(
    { size: [298, 54], edge: { left: 24 }, at: [-467, -54], radius: 16 },
    {
      'own@': autoLayout(
        { at: [-56, 0], layout: { spacingX: 5 } },
        Object.fromEntries(CARD_KINDS.map((kind) => [`card${kind}`, withOwnFields(createCard(kind))])),
      ),
      'btn_get@': btn('召唤', { at: [92, 0], size: [102, 48], fontSize: 20, sub: ' ' }),
      'coin@Sprite': image(null, { at: [54, -11], size: [18, 18] }),
    },
  ),
});

/** The player's element cards, and the button to summon another one. */
export class CardBar extends formOf(barLayout) {
  private readonly runningSummon = new OneAtATime();

  private get data(): flhsData {
    return tableData(flhsData);
  }

  private get held(): number[] {
    return this.data.cardCountsOf(globalData.mySite);
  }

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_get).Click(() => {
      void this.runningSummon.run(() => Promise.all([this.summon(), sleep(COOLDOWN)]));
    });

    // While a card is held, its description is shown.
    for (const [kind, cardNode] of this.own.children.entries()) {
      UIEventListener.Get(cardNode).Press((isHeld) => {
        hub.uiManager.getUiFrm('uigameflhsSkill_cardinfo', (form) => {
          if (isHeld) form.showCard(kind);
          else form.hideCard();
        });
      });
    }
  }

  override reload(): void {
    this.updateAllCardState();
  }

  /** Updates the whole bar. */
  updateAllCardState(): void {
    const isSpectator = globalData.mySite < 0;
    this.bar.active = !isSpectator && this.data.areCardsInPlay;

    const shownCounts = this.data.shownCards[globalData.mySite] ?? [];
    for (const [kind, cardNode] of this.own.children.entries()) {
      const count = shownCounts[kind] ?? 0;
      const { img0: picture, count: countLabel } = fieldsOf(cardNode, createCard);
      picture.opacity = count ? 255 : 90;
      countLabel.text = count ? String(count) : '';
    }

    this.updateSummonButton();
  }

  /** Shows what the next card costs. The button is hidden while the player's assistant plays. */
  private updateSummonButton(): void {
    this.btn_get.active = this.coin.node.active = isPlayingHere();
    this.btn_get.component(Sprite)!.grey = !canHoldMore(this.held);

    const { free: freeCards } = this.data;
    if (freeCards > 0) {
      setSubtitle(this.btn_get, `免费 ${freeCards}`);
      this.coin.picture = null;
      return;
    }

    const { costtype = COINS, costItemCount = 0 } = costRow() ?? {};
    setSubtitle(this.btn_get, dovTools.format(costItemCount));
    this.coin.picture = pictureAt(currencyOfItem(costtype).icon);
  }

  /** Slides the bar in when the first cards are dealt. */
  async moveByLeft(): Promise<void> {
    const { bar } = this;
    const { x } = bar;
    bar.x = x - OFFSCREEN_DISTANCE;
    await tween(bar).to(0.3, { x }, { ease: 'cubicOut' }).ended();
  }

  /** Position of the card of that kind, relative to the center of the screen. */
  placeOf(kind: number): readonly [x: number, y: number] {
    const { x, y } = this.own.children[kind]!.worldPosition;
    return [x, y];
  }

  /** Requests a card, which then arrives as a message of the table. */
  private async summon(): Promise<void> {
    const refusalText = this.refusalText();
    if (refusalText) return hub.UiToast.showToast(refusalText);

    try {
      await hub.shopService.useProp(SUMMON_ITEM_TYPE);
      // On a slow connection, the player may have returned to the hall by now.
      if (this.isValid) hub.UiToast.showToast('召换元素卡成功！');
    } catch (errorId) {
      // The id is missing if the server hasn't responded.
      if (errorId === LIMIT_REACHED) hub.UiToast.showToast('本局召换元素卡次数已达上限！');
      else if (errorId) showErrorCode(errorId as number);
    }
  }

  /** Returns the reason why the player can't summon a card; null if they can. */
  private refusalText(): string | null {
    const isFree = this.data.free > 0;
    if (!isFree) {
      const { costtype = COINS, costItemCount: price = 0 } = costRow() ?? {};
      if (countOf(costtype) < price) return `${currencyOfItem(costtype).name}不足！`;
    }

    const isOutOfHand = this.data.is_GoldFly;
    if (isOutOfHand) return '您已经甘拜下风了！';

    return canHoldMore(this.held) ? null : '元素卡太多了，等会再来召换！';
  }
}
