import { clamp } from '../../engine/math.ts';
import { Node } from '../../engine/Node.ts';
import { bezier, type Tween, tween } from '../../engine/tween.ts';
import type { View } from '../../table/protocol/seats.ts';
import { image, text } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { GOLD } from '../../ui/kit/palette.ts';
import type { Point } from './places.ts';

/**
 * Where the name of a pattern appears, for each position at the table. At the sides, it is above the player's cards and
 * leaves the card counter in the middle visible.
 */
const NAME_PLACES: readonly Point[] = [
  [0, 100],
  [325, 210],
  [0, 90],
  [-325, 210],
];
/** Where an open hand is announced. At the sides, this is below the cards of the open hand. */
const OPEN_HAND_TEXT_PLACES: readonly Point[] = [
  [0, 100],
  [325, 110],
  [0, 90],
  [-325, 110],
];
/** How long a bomb flies until it explodes, in seconds. */
export const BOMB_FLIGHT = 0.5;
const WORD_SIZE = [294, 140] as const;
/** How far from the middle the name of a bomb can appear without covering the panels of the players at the sides. */
const MAX_WORD_X = 350;
const TEXT_STYLE = { colors: GOLD.slice(0, 3), outline: '#7A2A08', outlineWidth: 11, font: 'title' } as const;

/** Name of the text that shows by how much the multiplier has changed. */
const MULTIPLIER = 'beinum';

/** Short animations across the table. They leave nothing behind and don't change the state of the table. */
export class TableEffects {
  readonly node: Node;

  constructor(
    parent: Node,
    private readonly background: Node,
    private readonly shakeDistance: number,
  ) {
    this.node = parent.add(new Node('DDZAnimPanel'));
  }

  /** Whether anything is being announced. Changes of the multiplier don't count, because they have their own place. */
  get isBusy(): boolean {
    return this.node.children.some(({ name }) => name !== MULTIPLIER);
  }

  /** Shows a picture that pops up and fades out. */
  showWord(name: string, at: Point = [0, 100], seconds = 0.9, size: readonly [number, number] = WORD_SIZE): Node {
    const node = buildNode(image(`art://${name}`, { at, size }), 'word', this.node);
    node.setScale(1.7);
    node.opacity = 0;
    tween(node)
      .to(0.16, { scale: 0.95, opacity: 255 }, { ease: 'cubicOut' })
      .to(0.08, { scale: 1 })
      .delay(seconds)
      .to(0.2, { opacity: 0 })
      .call(() => node.destroy())
      .start();

    return node;
  }

  showPatternName(view: View, name: string): void {
    this.showWord(`cards/show-${name}`, NAME_PLACES[view]);
  }

  /**
   * Flies a plane across the table: from the right for the player on the right, otherwise from the left. `name` is what
   * the game calls the pattern.
   */
  flyPlane(view: View, name = 'feiji'): void {
    const isOwn = view === 0;
    const isFromRight = view === 1;
    const direction = isFromRight ? -1 : 1;
    const startX = -860 * direction;
    const y = isOwn ? 20 : 150;

    const plane = buildNode(image('art://cards/plane', { size: [340, 170] }), 'plane', this.node);
    // The picture shows a plane that flies to the right. A negative scale mirrors it.
    plane.setPosition(startX, y).setScale(direction, 1);
    destroyAfter(plane, tween(plane).to(1.3, { x: -startX }, { ease: 'sineInOut' }));

    this.showPatternName(view, name);
  }

  /** Lets a rocket rise from below the screen. The table shakes when it leaves. */
  launchRocket(): void {
    const rocket = buildNode(image('art://cards/rocket', { size: [200, 400], at: [0, -560] }), 'rocket', this.node);
    const flight = tween(rocket)
      .to(0.5, { y: -60 }, { ease: 'cubicOut' })
      .delay(0.35)
      .to(0.5, { y: 700 }, { ease: 'cubicIn' });
    destroyAfter(rocket, flight);

    this.showWord('cards/show-wangzha', [0, 110], 1.1);

    tween(rocket)
      .delay(0.9)
      .call(() => this.shake())
      .start();
  }

  /** Throws a bomb in an arc from one place to another, where it explodes. */
  throwBomb([startX, startY]: Point, target: Point, onLanded: () => void): void {
    const [targetX, targetY] = target;
    const highPoint = { x: (startX + targetX) / 2, y: (startY + targetY) / 2 + 260 };
    const path = bezier({ x: startX, y: startY }, highPoint, { x: targetX, y: targetY });
    const land = () => {
      onLanded();
      this.explode(target);
    };

    const bomb = buildNode(image('art://throw-bomb', { at: [startX, startY], size: [96, 96] }), 'bomb', this.node);
    destroyAfter(bomb, tween(bomb).path(BOMB_FLIGHT, path).call(land));
    // The bomb turns around once on its way.
    tween(bomb).to(BOMB_FLIGHT, { angle: -360 }).start();
  }

  /** Shakes the table, and shows the explosion of a bomb with the bomb's name. */
  private explode([x, y]: Point): void {
    this.shake();

    const flash = buildNode(image('art://throw-bomb-hit', { at: [x, y], size: [260, 260] }), 'hit', this.node);
    flash.setScale(0.4);
    const movement = tween(flash).to(0.14, { scale: 1.1 }, { ease: 'backOut' }).delay(0.35).to(0.25, { opacity: 0 });
    destroyAfter(flash, movement);

    this.showWord('cards/show-zhadan', [clamp(x, -MAX_WORD_X, MAX_WORD_X), y + 40], 0.7);
  }

  /**
   * Shows by how much the multiplier has changed. The text appears above the player's own cards, away from the other
   * players' cards, the names of patterns and the card counter.
   */
  showMultiplier(factor: number): void {
    // Replaces the text of an earlier change.
    this.node.child(MULTIPLIER)?.destroy();

    const node = buildNode(text(`x${factor}`, { at: [270, -60], fontSize: 64, ...TEXT_STYLE }), MULTIPLIER, this.node);
    const movement = tween(node)
      .to(0.3, { y: 10, scale: 1.2 })
      .to(0.2, { scale: 1 })
      .delay(0.9)
      .to(0.2, { opacity: 0 });
    destroyAfter(node, movement);
  }

  /** Announces that a player has laid their hand open, and by how much this multiplies the stake. */
  announceOpenHand(view: View, factor: number): void {
    this.showText(factor > 1 ? `明牌 x${factor}` : '明牌', OPEN_HAND_TEXT_PLACES[view]!, 2);
  }

  /** Shows a text that grows and can be read for `seconds`. */
  showText(words: string, at: Point, seconds: number): void {
    const node = buildNode(text(words, { at, fontSize: 50, ...TEXT_STYLE }), 'told', this.node);
    node.setScale(0.4);
    destroyAfter(node, tween(node).to(0.25, { scale: 1 }, { ease: 'backOut' }).delay(seconds).to(0.2, { opacity: 0 }));
  }

  /**
   * Shows whether the player has won, between the other players' open hands and the player's own cards. `role` is the
   * picture of the player's side, in games that have sides. Each side has a second picture for a loss.
   */
  showResult(hasWon: boolean, role?: string): void {
    // The word needs the place of the multiplier.
    this.node.child(MULTIPLIER)?.destroy();

    // The picture of the side is to the left of the word, so the word moves to the right.
    const x = role ? 64 : 0;
    const word = this.showWord(hasWon ? 'word-win' : 'word-lose', [x, -64], 1.2, [336, 160]);
    if (!role) return;

    const rolePicture = hasWon ? role : `${role}-lost`;
    buildNode(image(rolePicture, { at: [-216, 0], size: [136, 136] }), 'role', word);
  }

  private shake(): void {
    const { background, shakeDistance } = this;
    const randomOffset = () => (Math.random() - 0.5) * shakeDistance;

    const movement = tween(background);
    for (let step = 0; step < 14; step++) movement.to(0.025, { x: randomOffset(), y: randomOffset() });
    movement.to(0.03, { x: 0, y: 0 }).start();
  }
}

/** Removes the node when its movement has ended. */
function destroyAfter(node: Node, movement: Tween<Node>): void {
  movement.call(() => node.destroy()).start();
}
