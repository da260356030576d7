import { Component } from '../../engine/Component.ts';
import type { Node } from '../../engine/Node.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';

/** The parts of an activity's button that can change. */
export class ActivityButton extends Component {
  icon!: Sprite;
  redDot!: Node;
  /** The alternative texts, by the name of the variant to which they belong. */
  texts: Readonly<Record<string, Node>> = {};
  /** Shown over the picture until the player has played enough hands for a red envelope, and afterwards. */
  waiting: EnvelopePicture | null = null;
  ready: EnvelopePicture | null = null;
  /** In the window for returning players: marks the activity whose page is shown. */
  highlight: Node | null = null;
  /** On a card in the list of free coins: the mark for each `CollectState`. */
  marks: Readonly<Record<number, Node>> = {};
}

interface EnvelopePicture {
  sprite: Sprite;
  tip: Label;
}
