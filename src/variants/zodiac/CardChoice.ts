import { shuffleArray } from '../../core/tools/random.ts';
import type { Node } from '../../engine/Node.ts';
import { registerSounds } from '../../engine/sound/sounds.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { Countdown } from '../../table/families/Countdown.ts';
import { ofOneHand } from '../../table/families/ofOneHand.ts';
import { showFlatTile } from '../../table/screens/flatTiles.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { live } from '../../ui/kit/elements/rows.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { type Element, make } from '../../ui/kit/layout.ts';
import { GOLD } from '../../ui/kit/palette.ts';
import { plain } from '../../ui/kit/skins/parts.ts';

const FLIP = 'zodiac://flip';
registerSounds({ [FLIP]: 'ui-card-flip' });

/** Seconds: to choose, until the others turn over, and for a last look. */
const CHOOSING = 17;
const BREATH = 0.6;
const SEEN = 1.5;
const CARD = [140, 196] as const;
const TILE = 84;

export const cardLayout = screen({
  dim: image(plain('#12071F', 0.6), { size: [2600, 1500] }),
  'cards@': live({ at: [0, 20], layout: { spacingX: 24, align: 'middle' } }, {}),
  'time@Label': text('', { at: [0, 190], fontSize: 44, weight: 900, color: GOLD[1] }),
});

/** How one of the cards looks, and what it shows; 0 is its back. */
interface Face {
  card: Element<any, any>;
  show(card: Node, value: number): void;
}

const MULTIPLE: Face = {
  card: group(
    { size: CARD },
    {
      back: image('art://anger-card-back', { size: CARD }),
      front: image('art://anger-card', { size: CARD, hidden: true }),
    },
  ),
  show: (card, value) => {
    card.child('back')!.active = !value;
    const front = card.child('front')!;
    front.active = value > 0;
    front.removeChildren();
    if (!value) return;
    make(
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

const LAST_TILE: Face = { card: flatTile(TILE), show: (card, value) => showFlatTile(card, value) };

/** Covered cards over a dark table: one is turned over, and after a breath the others. */
export class CardChoice extends ofOneHand(formOf(cardLayout)) {
  protected readonly face: Face = MULTIPLE;
  private countdown!: Countdown;
  private pick: ((at: number) => void) | null = null;

  override init(node: Node): void {
    super.init(node);
    this.countdown = new Countdown(this.time);
  }

  /** With null somebody else chooses. Who can't decide gets one by chance. */
  offer(count: number, pick: ((at: number) => void) | null): void {
    this.pick = pick;
    this.cards.removeChildren();
    for (let at = 0; at < count; at++) {
      const card = make(this.face.card, `${at}`, this.cards);
      this.face.show(card, 0);
      card.setScale(0);
      tween(card).delay(0.2).to(0.2, { scale: 1 }, { ease: 'backOut' }).start();
      UIEventListener.Get(card).Click(() => this.choose(at));
    }
    if (pick) this.countdown.start(CHOOSING, () => this.choose(Math.floor(Math.random() * count)));
  }

  private choose(at: number): void {
    const { pick } = this;
    if (!pick) return;
    this.pick = null;
    this.countdown.stop();
    for (const [other, card] of this.cards.children.entries()) card.opacity = other === at ? 255 : 130;
    pick(at);
  }

  /** What the cards say, by place. */
  async reveal(picked: number, values: readonly number[]): Promise<void> {
    this.pick = null;
    this.countdown.stop();
    await this.turnOver(picked, values[picked]!);
    await this.wait(BREATH);
    for (const at of this.cards.children.keys()) if (at !== picked) void this.turnOver(at, values[at]!);
    await this.wait(SEEN);
    this.hide();
  }

  private async turnOver(at: number, value: number): Promise<void> {
    const card = this.cards.children[at];
    if (!card) return;
    hub.AudioHelper.Self?.playClip(FLIP);
    stopTweens(card);
    card.setScale(1);
    tween(card)
      .to(0.12, { scaleX: 0 })
      .call(() => this.face.show(card, value))
      .to(0.12, { scaleX: 1 })
      .start();
    await this.wait(0.24);
  }

  override onPlayHideEnd(): void {
    this.pick = null;
    this.countdown.stop();
  }
}

/** The same with the last tiles of the wall, which everybody sees before they are covered and mixed. */
export class TileChoice extends CardChoice {
  protected override readonly face = LAST_TILE;
  private hidden: number[] = [];

  offerTiles(values: readonly number[], pick: ((value: number) => void) | null): void {
    this.hidden = shuffleArray(values);
    this.offer(values.length, pick && ((at) => pick(this.hidden[at]!)));
  }

  async revealTile(value: number): Promise<void> {
    await this.reveal(Math.max(0, this.hidden.indexOf(value)), this.hidden);
  }
}
