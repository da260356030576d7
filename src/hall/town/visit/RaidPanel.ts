import { dovTools } from '../../../core/tools/DovTools.ts';
import type { Vec3 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import type { Label } from '../../../engine/widgets/Label.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { fullScreen, group, image, text } from '../../../ui/kit/elements/basic.ts';
import { autoLayout, numberedKids } from '../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { buildNode, fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { Effect, playEffect, waitAtMost } from '../views/effects.ts';

/** Number of bombs that the player can drop in one raid. */
export const BOMB_COUNT = 3;
const BOMB_SIZE = [64, 64] as const;
/** Number of hammers shown flying out of a box that contains any. */
const FLYING_HAMMERS = 10;
/** Maximum distance that hammers leap out of a box, in each direction. */
const LEAP_DISTANCE = 100;
/** Height at which the message about found hammers appears before it rises. */
const MESSAGE_Y = 30;

/** Space to the left and right of the message about found hammers. */
const MESSAGE_MARGIN = 30;
const messageStyle = { fontSize: 34, weight: 900 } as const;

/** Shows the bombs left and the hammers found in a raid. */
export const raidPanel = group(
  { ...fullScreen, hidden: true },
  {
    bar: darkPanel(
      { size: [360, 88], at: [-436, -302], edge: { left: 24, bottom: 14 }, radius: 24 },
      {
        'bombs@': numberedKids(
          BOMB_COUNT,
          () => group({ size: BOMB_SIZE }, { img: image('art://item-bomb', { size: BOMB_SIZE }) }),
          {
            at: [-136, 0],
            step: [62, 0],
          },
        ),
        'txresBg@': image('art://item-hammer', { at: [66, 0], size: [56, 56] }),
        'getchuizi@Label': text('', { at: [100, 0], anchor: [0, 0.5], fontSize: 34, weight: 900, color: INK.sum }),
      },
    ),
    'showtip@': darkPanel(
      { size: [300, 80], at: [0, MESSAGE_Y], radius: 24 },
      {
        'message@Layout': autoLayout(
          { layout: { spacingX: 6 } },
          {
            'txt@': text('获得', { ...messageStyle, color: INK.cream }),
            'img@': image('art://item-hammer', { size: [64, 64] }),
            'num@Label': text('', { ...messageStyle, color: INK.sum }),
          },
        ),
      },
    ),
  },
);

export class RaidPanel {
  private readonly parts;

  constructor(private readonly node: Node) {
    this.parts = fieldsOf(node, raidPanel);
    this.reset();
  }

  show(isShown: boolean): void {
    this.node.active = isShown;
    if (!isShown) this.reset();
  }

  /** Resets the panel, so that it shows all bombs and no hammers. */
  private reset(): void {
    const { bombs, getchuizi, showtip } = this.parts;
    for (const bomb of bombs.children) {
      const picture = bomb.children[0]!;
      stopTweens(picture);
      picture.setPosition(0, 0);
      picture.opacity = 255;
    }

    getchuizi.text = '0';
    showtip.active = false;
  }

  /** Shows how far a raid has got: the bombs that are left and the hammers found. */
  showProgress(usedBombs: number, hammers: number): void {
    for (const bomb of this.parts.bombs.children.slice(0, usedBombs)) bomb.children[0]!.opacity = 0;
    this.parts.getchuizi.text = dovTools.format(hammers);
  }

  /** Removes a bomb from the panel and returns its position. */
  useBomb(bombIndex: number): Vec3 {
    const picture = this.parts.bombs.children[bombIndex]!.children[0]!;
    const position = picture.worldPosition;
    tween(picture).by(0.2, { y: 50, opacity: -255 }).start();
    return position;
  }

  /** Shows hammers that leap out of a box and fly to the counter. The counter then changes from `from` to `to`. */
  async collect(box: Node, from: number, to: number): Promise<void> {
    const { txresBg, getchuizi } = this.parts;
    const start = this.node.toLocal(box.worldPosition);
    const end = this.node.toLocal(txresBg.worldPosition);
    const hammers = Array.from({ length: FLYING_HAMMERS }, () => this.flyHammer(start, end));

    // The counter changes when the first hammer arrives.
    await waitAtMost(2, Promise.any(hammers));
    if (!this.node.activeInTree) return;

    hub.AudioHelper.Self?.playClip('audio_town://town_chuizifly');
    void playEffect(txresBg, Effect.LIGHT_BURST, { scale: 0.4 });
    rollNum(from, to, getchuizi);
    await waitAtMost(2, Promise.all(hammers));
  }

  /** Shows a hammer that leaps out of a box in a random direction, and then flies to the counter. */
  private async flyHammer({ x, y }: Vec3, end: Vec3): Promise<void> {
    const hammer = buildNode(image('art://item-hammer', { at: [x, y], size: [56, 56] }), 'hammer', this.node);
    const randomOffset = () => LEAP_DISTANCE * (2 * Math.random() - 1);
    const flight = tween(hammer)
      .delay(0.2 * Math.random())
      .by(0.05, { x: randomOffset(), y: randomOffset() })
      .delay(0.2)
      .to(0.5, { x: end.x, y: end.y, scale: 0.5 }, { ease: 'cubicIn' });

    await waitAtMost(2, flight.ended());
    hammer.destroy();
  }

  /** Shows how many hammers were in a box. */
  async showFoundHammers(hammers: number): Promise<void> {
    const { showtip, message, txt, img, num } = this.parts;
    txt.active = hammers > 0;
    img.active = hammers > 0;
    num.text = hammers ? `x${hammers}` : '箱子内空空如也！';

    // Make the panel as wide as the message.
    message.arrange();
    transformOf(showtip).width = transformOf(message.node).width + 2 * MESSAGE_MARGIN;

    // The message appears, rises and fades out.
    stopTweens(showtip);
    showtip.setPosition(0, MESSAGE_Y).opacity = 255;
    showtip.active = true;
    const animation = tween(showtip).by(0.3, { y: 150 }, { ease: 'quadOut' }).delay(1.5).to(0.2, { opacity: 0 });
    await waitAtMost(3, animation.ended());
    showtip.active = false;
  }
}

/** Animates a label so that it counts from one amount to another. */
export function rollNum(from: number, to: number, label: Label): void {
  stopTweens(label);
  const showAmount = (amount: number) => {
    label.text = dovTools.format(Math.floor(Math.max(0, amount)));
  };
  tween(label).count(0.5, from, to, showAmount).start();
}
