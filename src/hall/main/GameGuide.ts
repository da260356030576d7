import { globalData } from '../../core/state/GlobalData.ts';
import { countDown } from '../../engine/countDown.ts';
import type { Node } from '../../engine/Node.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { isWelcomePaused } from '../newPlayer/startSoon.ts';

/** How long a new player can choose their first game before the choice closes automatically, in seconds. */
const DURATION = 10;
/** How many of the hall's games a new player can choose from, starting with the first. */
const GAME_COUNT = 7;
/** Opacity of the news bar, which the guide's dark overlay doesn't cover. */
const DIMMED_OPACITY = 72;

interface Parts {
  /** Everything that is shown only while a new player chooses their first game, such as the dark overlay. */
  root: Node;
  /**
   * Holds the games that a new player can choose from, in front of the darkened hall. It is in the same place as
   * `games`.
   */
  layer: Node;
  /** Holds the games in the hall, except for those in `layer`. */
  games: Node;
  countdown: Label;
}

/**
 * Lets a new player choose their first game: for some seconds, some of the games are shown in front of the darkened
 * hall.
 */
export class GameGuide {
  constructor(private readonly parts: Parts) {}

  get isOpen(): boolean {
    return this.parts.root.active;
  }

  show(): void {
    if (this.isOpen) return;

    const { root, layer, games, countdown } = this.parts;
    root.active = true;
    setNewsOpacity(DIMMED_OPACITY);

    for (const game of games.children.slice(0, GAME_COUNT)) layer.add(game);

    const showCountdown = (secondsLeft: number) => {
      countdown.text = `${secondsLeft}S后自动关闭...`;
    };
    countDown(countdown, DURATION, showCountdown, () => this.hide(), isWelcomePaused);
  }

  /**
   * Ends a new player's choice of their first game, and moves the games back to their usual place in the hall. The
   * player isn't asked again, even if the choice was never shown.
   */
  hide(): void {
    const { root, layer, games, countdown } = this.parts;
    countdown.unscheduleAll();

    for (const [index, game] of [...layer.children].entries()) games.add(game, index);

    root.active = false;
    setNewsOpacity(255);
    globalData.store({ isFirstGuide: false });
  }
}

/** The news bar is in front of the hall, so it has to be dimmed separately. */
function setNewsOpacity(opacity: number): void {
  const bar = hub.uiManager.get_loaded_ui('UiMarquee');
  if (bar) bar.node.opacity = opacity;
}
