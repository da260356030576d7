import type { Prop } from '../../../core/wire/Prop.ts';
import { clock } from '../../../engine/clock.ts';
import { countDown } from '../../../engine/countDown.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import type { CardRow } from '../../../services/player/rewards/rewards.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { fullScreen, group, image, screen, text } from '../../../ui/kit/elements/basic.ts';
import { closeOnTap } from '../../../ui/kit/elements/closeOnTap.ts';
import { buildNode, fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { slideIn } from '../../main/edges.ts';
import { rewardBackdrop } from '../../popups/rewards/rewardBackdrop.ts';
import { Effect, playEffect } from '../views/effects.ts';
import { isGolden } from './cardFrame.ts';
import { cardItem, showFace, turnCard } from './cardItem.ts';
import { arrangeCards, splitReward } from './revealed.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiGetCard: UiGetCard;
  }
}

/** Delay before the first card turns over, and between one card and the next, in seconds. */
const FIRST_DELAY = 0.4;
const CARD_DELAY = 0.1;
/** Additional delay after all cards have started to turn over, in seconds. Then the player can close the window. */
const FINAL_DELAY = 0.5;
/** Seconds after which the window closes automatically, counted from when the player can close it. */
const CLOSE_DELAY = 10;
/** Collectible cards with more stars than this appear with a burst of light. */
const BURST_STARS = 4;

const layout = screen({
  ...rewardBackdrop,
  // Closes the window on a tap. Hidden until all cards have turned over.
  'root@': closeOnTap(group({ ...fullScreen, hidden: true }, {})),
  'conBg@': group(fullScreen, { 'CardList@': group({ at: [0, -24] }, {}) }),
  'titleBg@': group(
    { at: [0, 270], edge: { top: 43 }, size: [580, 94] },
    {
      ribbon: image('art://ribbon-red', { size: [620, 75] }),
      word: image('art://word-reward', { at: [0, 5], size: [214, 60] }),
    },
  ),
  'getInfo@Label': text('', { at: [0, -300], fontSize: 22, color: INK.cream, hidden: true }),
});

/** Turns over the cards that the player has won, one after another. */
@window('ui_town_cards://UiGetCard', layout)
export class UiGetCard extends formOf(layout) {
  private overCallback: (() => void) | null = null;
  /** Rewards other than cards, shown after this window has closed. */
  private otherRewards: Prop[] = [];

  override reload({ items, cb }: { items: Prop[]; cb?: () => void }): void {
    // If the window is still open for an earlier reward, end that first.
    this.settle();
    this.unscheduleAll();

    const { cards, others: otherRewards } = splitReward(items);
    this.overCallback = cb ?? null;
    this.otherRewards = otherRewards;
    if (!cards.length) {
      this.hide();
      return;
    }

    this.setClosingAllowed(false);
    const cells = this.createCells(cards);
    slideIn([
      { group: this.titleBg, fromY: 210 },
      { group: this.conBg, fromX: 1280 },
    ]);

    for (const [cardIndex, row] of cards.entries()) {
      const cell = cells[cardIndex]!;
      this.scheduleOnce(() => revealCard(cell, row), FIRST_DELAY + CARD_DELAY * cardIndex);
    }

    this.scheduleOnce(() => this.startClosing(), FIRST_DELAY + CARD_DELAY * cards.length + FINAL_DELAY);
  }

  override onPlayHideEnd(): void {
    this.settle();
  }

  /** Creates the cards, which still show their backs. Their fronts stay hidden even while the backs are loading. */
  private createCells(cards: readonly CardRow[]): Node[] {
    const { scale, places } = arrangeCards(cards.length);
    this.CardList.removeChildren();

    return cards.map((row, cardIndex) => {
      const { x, y } = places[cardIndex]!;
      const cell = buildNode(cardItem, `${cardIndex}`, this.CardList);
      cell.setPosition(x, y).setScale(scale);
      showFace(cell, row);
      const { front, foot } = fieldsOf(cell, cardItem);
      front.active = false;
      foot.active = false;
      return cell;
    });
  }

  /** Lets the player close the window with a tap, and starts the countdown that closes it automatically. */
  private startClosing(): void {
    // On a busy page, a tap from before the cards were visible may arrive only now. The window ignores taps that are
    // older than `shownAt`.
    this.shownAt = clock.now();
    this.setClosingAllowed(true);

    const showSeconds = (secondsLeft: number) => {
      this.getInfo.text = `点击空白区域关闭(${secondsLeft})`;
    };
    countDown(this, CLOSE_DELAY, showSeconds, () => this.hide());
  }

  private setClosingAllowed(isAllowed: boolean): void {
    this.root.active = isAllowed;
    this.getInfo.node.active = isAllowed;
  }

  /** Runs the callback and shows the other rewards. This happens only once, however the window was closed. */
  private settle(): void {
    const { overCallback, otherRewards } = this;
    this.overCallback = null;
    this.otherRewards = [];
    overCallback?.();
    if (otherRewards.length) hub.UiPropRewards.showProp({ props: otherRewards });
  }
}

/** Turns a card over. Cards with many stars appear with light. */
function revealCard(cell: Node, { star }: CardRow): void {
  const { front, img_paibei: back, foot: nameAndStars } = fieldsOf(cell, cardItem);
  const showFront = () => {
    back.active = false;
    front.active = true;
    nameAndStars.active = true;
    if (isGolden(star)) addGlow(cell);
  };

  void turnCard(cell, showFront);
  if (star > BURST_STARS) void playEffect(cell, Effect.LIGHT_BURST);
}

/** Adds the glow of a golden card, behind all cards. */
function addGlow({ x, y, scaleY, parent }: Node): void {
  const glowStyle = { at: [x, y], scale: scaleY, size: [600, 700], color: '#FFC24A', glow: true } as const;
  buildNode(image('art://light-glow', glowStyle), 'light', parent!).index = 0;
}
