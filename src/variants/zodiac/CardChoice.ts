import { THINKING_TIMES } from '../../core/constants/thinkingTimes.ts';
import { shuffleArray } from '../../core/tools/random.ts';
import { loadsBelow } from '../../engine/assets/preloading.ts';
import type { Node } from '../../engine/Node.ts';
import { registerSounds } from '../../engine/sound/sounds.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { Countdown } from '../../table/families/Countdown.ts';
import { closesAfterHand } from '../../table/families/closesAfterHand.ts';
import { withoutTile } from '../../table/rules/hand.ts';
import { showFlatTile } from '../../table/screens/flatTiles.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { colorBackdrop, group, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode, type Element, fieldsOf } from '../../ui/kit/layout.ts';
import { GOLD, INK } from '../../ui/kit/palette.ts';

const FLIP_SOUND = 'zodiac://flip';
registerSounds({ [FLIP_SOUND]: 'ui-card-flip' });

/**
 * How long the tiles are shown before they are covered, and how long each half of the mixing animation takes, in
 * seconds.
 */
const [SHOWN_TIME, MIX_TIME] = [0.8, 0.2];
/** Pause before the other cards are turned over, in seconds. */
const REVEAL_PAUSE = 0.5;
/** How long a card that is turned over takes until it is seen from the side, in seconds. */
const HALF_TURN_TIME = 0.12;
const CARD_SIZE = [140, 196] as const;
const TILE_WIDTH = 84;
/** Gap between two cards, and the maximum width of all cards together. If they need more, they are scaled down. */
const [GAP, MAX_WIDTH] = [24, 1200];

const TIP_STYLE = { fontSize: 28, weight: 700, color: INK.cream, outline: '#12071F', outlineWidth: 6 } as const;

export const cardLayout = screen({
  dim: colorBackdrop('#12071F', 0.6),
  'cards@': group({ at: [0, 20] }, {}),
  'time@Label': text('', { at: [0, 190], fontSize: 44, weight: 900, color: GOLD[1] }),
  'tip@Label': text('', { ...TIP_STYLE, at: [0, -130] }),
});

/** How a card looks, and how it shows its value. The value 0 shows the back of the card. */
interface Face {
  card: Element<any, any>;
  show(card: Node, value: number): void;
}

const multipleCard = group(
  { size: CARD_SIZE },
  {
    'back@': image('art://anger-card-back', { size: CARD_SIZE }),
    'front@': image('art://anger-card', { size: CARD_SIZE, hidden: true }),
  },
);

const MULTIPLE_FACE: Face = {
  card: multipleCard,
  show: (card, value) => {
    const { back, front } = fieldsOf(card, multipleCard);
    back.active = !value;
    front.active = value > 0;
    front.removeChildren();
    if (!value) return;

    buildNode(
      text(`×${value}`, {
        at: [0, 14],
        fontSize: 54,
        weight: 900,
        color: '#ffffff',
        outline: '#8E1F12',
        outlineWidth: 8,
      }),
      'times',
      front,
    );
  },
};

const TILE_FACE: Face = { card: flatTile(TILE_WIDTH), show: (card, value) => showFlatTile(card, value) };

/**
 * Face-down cards over a darkened table, from which a player chooses one. The chosen card is turned over first, the
 * other cards after a short pause.
 */
export class CardChoice extends closesAfterHand(formOf(cardLayout)) {
  protected readonly face: Face = MULTIPLE_FACE;
  /** Text for the player who chooses. */
  protected readonly ownTip: string = '选一张卡，本次胡牌按它加倍';
  /** Text for the other players, which follows the name of the player who chooses. */
  protected readonly othersTip: string = '怒气爆发';
  /** How long the cards are shown after they have been turned over, in seconds. */
  protected readonly resultSeconds: number = 3;
  private countdown!: Countdown;
  /**
   * Called with the position of the card that the player chooses. Null if the player can't choose one, or has already
   * done so.
   */
  private onPick: ((index: number) => void) | null = null;
  /** Whether the player was asked to choose and hasn't seen the result yet. */
  isOwnChoice = false;

  override init(node: Node): void {
    super.init(node);
    this.countdown = new Countdown(this.time);
  }

  /**
   * Offers face-down cards. If `onPick` is null, another player chooses, and `name` is shown in the text. If the player
   * doesn't choose in time, a random card is chosen for them.
   */
  offer(count: number, onPick: ((index: number) => void) | null, name = ''): void {
    this.showCards(Array(count).fill(0));
    if (onPick) this.startOwnChoice(onPick);
    else this.showOthersChoice(name);
  }

  /** Replaces the cards. The value 0 stands for a face-down card. */
  protected showCards(values: readonly number[]): void {
    this.onPick = null;
    this.tip.text = '';
    this.cards.removeChildren();

    for (const [index, value] of values.entries()) {
      const card = buildNode(this.face.card, `${index}`, this.cards);
      // Also loads the front, which is hidden until the card is turned over.
      void loadsBelow(card);
      this.face.show(card, value);
      card.setScale(0.4);
      tween(card).to(0.2, { scale: 1 }, { ease: 'backOut' }).start();
      UIEventListener.Get(card).Click(() => this.choose(index));
    }

    this.arrangeCards();
  }

  /**
   * Places the cards next to each other, and scales them down if they need more than the maximum width. A layout would
   * move them whenever one of them gets narrower while it is turned over.
   */
  private arrangeCards(): void {
    const cards = this.cards.children;
    for (const [index, card] of cards.entries()) {
      const distance = transformOf(card).width + GAP;
      card.x = (index - (cards.length - 1) / 2) * distance;
    }

    const totalWidth = cards.reduce((sum, card) => sum + transformOf(card).width + GAP, -GAP);
    this.cards.setScale(MAX_WIDTH / Math.max(MAX_WIDTH, totalWidth));
  }

  /** Lets the player choose a card. If they don't choose in time, a random card is chosen for them. */
  protected startOwnChoice(onPick: (index: number) => void): void {
    this.onPick = onPick;
    this.isOwnChoice = true;
    this.tip.text = this.ownTip;

    const cardCount = this.cards.children.length;
    const chooseRandom = () => this.choose(Math.floor(Math.random() * cardCount));
    this.countdown.start(THINKING_TIMES.coveredCard, chooseRandom);
    this.closeIfNoResult();
  }

  /** Shows that another player is choosing a card. */
  protected showOthersChoice(name: string): void {
    this.isOwnChoice = false;
    this.tip.text = `${name} ${this.othersTip}`.trim();
    this.countdown.start(THINKING_TIMES.coveredCard, null);
    this.closeIfNoResult();
  }

  /** Closes the window if no result arrives. */
  private closeIfNoResult(): void {
    const isCurrent = this.trackOpening('cards');
    this.scheduleOnce(() => {
      if (isCurrent()) this.hide();
    }, THINKING_TIMES.coveredCard + THINKING_TIMES.coveredCardResult);
  }

  /** Chooses a card for the player. Does nothing if they can't choose. */
  private choose(index: number): void {
    const { onPick } = this;
    if (!onPick) return;

    this.onPick = null;
    this.countdown.stop();
    this.tip.text = '';
    this.highlightCard(index);
    onPick(index);
  }

  /** Highlights a card by dimming all others. */
  private highlightCard(index: number): void {
    for (const [cardIndex, card] of this.cards.children.entries()) card.opacity = cardIndex === index ? 255 : 130;
  }

  /** Turns over the chosen card and then all others. `values` are their numbers by position. */
  async reveal(chosenIndex: number, values: readonly number[]): Promise<void> {
    // Cancels the automatic closing, because the result has arrived.
    this.trackOpening('cards');
    this.onPick = null;
    this.countdown.stop();
    // With auto-play, the player is still being asked to choose a card.
    if (this.isOwnChoice) this.tip.text = '';

    this.highlightCard(chosenIndex);
    await this.turnOver(chosenIndex, values[chosenIndex]!);
    // Of another player's cards, only the chosen one is shown, so there is nothing to pause for.
    const hasOtherCards = values.length > 1;
    if (hasOtherCards) await this.wait(REVEAL_PAUSE);

    for (const index of this.cards.children.keys()) {
      if (index !== chosenIndex) void this.turnOver(index, values[index]!);
    }

    await this.wait(this.resultSeconds);
    this.hide();
  }

  private async turnOver(index: number, value: number): Promise<void> {
    const card = this.cards.children[index];
    if (!card) return;

    hub.AudioHelper.Self?.playClip(FLIP_SOUND);
    stopTweens(card);
    card.setScale(1);
    tween(card)
      .to(HALF_TURN_TIME, { scaleX: 0 })
      .call(() => this.face.show(card, value))
      .to(HALF_TURN_TIME, { scaleX: 1 })
      .start();
    await this.wait(2 * HALF_TURN_TIME);
  }

  override onPlayHideEnd(): void {
    this.trackOpening('cards');
    this.onPick = null;
    this.isOwnChoice = false;
    this.countdown.stop();
  }
}

/**
 * Like `CardChoice`, but the player chooses one of the last tiles of the wall. Everybody sees these tiles before they
 * are covered and mixed.
 */
export class TileChoice extends CardChoice {
  protected override readonly face = TILE_FACE;
  protected override readonly ownTip = '牌墙只剩这几张，请选一张';
  protected override readonly othersTip = '正在挑选最后的牌';
  protected override readonly resultSeconds = 1;
  /** Values of the covered tiles, by position. */
  private hiddenValues: number[] = [];
  /** Position of the tapped tile, which is needed because several tiles can be equal. -1 if none was tapped. */
  private tappedIndex = -1;

  /** Like `offer`, but `onPick` is called with the value of the chosen tile. */
  async offerTiles(values: readonly number[], onPick: ((value: number) => void) | null, name = ''): Promise<void> {
    const isCurrent = this.trackOpening('cards');
    this.hiddenValues = shuffleArray(values);
    this.tappedIndex = -1;

    this.showCards(values);
    await this.wait(SHOWN_TIME);
    if (!isCurrent()) return;

    // Cover the tiles, and squeeze them together for a moment as if they were mixed.
    for (const card of this.cards.children) this.face.show(card, 0);
    const { scaleX } = this.cards;
    tween(this.cards).to(MIX_TIME, { scaleX: 0.1 }).to(MIX_TIME, { scaleX }).start();
    await this.wait(2 * MIX_TIME);
    if (!isCurrent()) return;

    const isOtherPlayerChoosing = onPick === null;
    if (isOtherPlayerChoosing) {
      this.showOthersChoice(name);
      return;
    }

    this.startOwnChoice((index) => {
      this.tappedIndex = index;
      onPick(this.hiddenValues[index]!);
    });
  }

  /**
   * Turns over the tile that the server has given to the player. The tapped tile always shows this value, even if the
   * client had placed another one there.
   */
  async revealTile(value: number): Promise<void> {
    this.tip.text = '';
    const wasTapped = this.tappedIndex >= 0;
    const chosenIndex = wasTapped ? this.tappedIndex : Math.max(0, this.hiddenValues.indexOf(value));

    // Puts the value at the position of the chosen tile, and the others around it.
    const otherValues = withoutTile(this.hiddenValues, value);
    const shownValues = otherValues.toSpliced(chosenIndex, 0, value);
    await this.reveal(chosenIndex, shownValues);
  }
}
