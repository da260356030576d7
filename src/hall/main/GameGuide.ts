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

/** Lets a new player choose their first game: for some seconds, the games are shown in front of a darkened hall. */
export class GameGuide {
  constructor(
    private readonly root: Node,
    /** Contains the games while they are in front of the darkened hall. */
    private readonly layer: Node,
    /** Contains the games while the choice is closed. */
    private readonly games: Node,
    private readonly countdown: Label,
  ) {}

  get isOpen(): boolean {
    return this.root.active;
  }

  show(): void {
    if (this.isOpen) return;
    this.root.active = true;
    setNewsOpacity(DIMMED_OPACITY);
    for (const game of this.games.children.slice(0, GAME_COUNT)) game.setParent(this.layer, true);
    const showCountdown = (secondsLeft: number) => {
      this.countdown.text = `${secondsLeft}S后自动关闭...`;
    };
    countDown(this.countdown, DURATION, showCountdown, () => this.hide());
  }

  /** Puts the games back into the hall. Marks the new player's first guide as finished, even if it was never open. */
  hide(): void {
    this.countdown.unscheduleAll();
    const shownGames = [...this.layer.children];
    for (const [index, game] of shownGames.entries()) {
      game.setParent(this.games, true);
      game.index = index;
    }
    this.root.active = false;
    setNewsOpacity(255);
    globalData.isFirstGuide = false;
  }
}

/** The news bar is in front of the hall, so it has to be dimmed separately. */
function setNewsOpacity(opacity: number): void {
  const bar = hub.uiManager.get_loaded_ui('UiMarquee');
  if (bar) bar.node.opacity = opacity;
}
