import { globalData } from '../../core/state/GlobalData.ts';
import { countDown } from '../../engine/countDown.ts';
import type { Node } from '../../engine/Node.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';

/** Time after which a new player's choice of a first game closes automatically, in seconds. */
const DURATION = 10;
/** How many of the hall's games a new player can choose from, starting with the first. */
const GAME_COUNT = 7;
/** Opacity of the news bar, which the guide's dark overlay doesn't cover. */
const DIMMED_OPACITY = 72;

interface Parts {
  /** Parent of everything that is shown only while a new player chooses their first game. */
  root: Node;
  /** Parent of the games while they are shown in front of the darkened hall. */
  layer: Node;
  /** Parent of the games while the choice of a first game is closed. */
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
    for (const game of games.children.slice(0, GAME_COUNT)) game.setParent(layer, true);
    const showCountdown = (secondsLeft: number) => {
      countdown.text = `${secondsLeft}S后自动关闭...`;
    };
    countDown(countdown, DURATION, showCountdown, () => this.hide());
  }

  /** Puts the games back into the hall. Marks the new player's first guide as finished, even if it was never open. */
  hide(): void {
    const { root, layer, games, countdown } = this.parts;
    countdown.unscheduleAll();
    const shownGames = [...layer.children];
    for (const [index, game] of shownGames.entries()) {
      game.setParent(games, true);
      game.index = index;
    }
    root.active = false;
    setNewsOpacity(255);
    globalData.isFirstGuide = false;
  }
}

/** The news bar is in front of the hall, so it has to be dimmed separately. */
function setNewsOpacity(opacity: number): void {
  const bar = hub.uiManager.get_loaded_ui('UiMarquee');
  if (bar) bar.node.opacity = opacity;
}
