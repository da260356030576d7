import { globalData } from '../../core/state/GlobalData.ts';
import { countDown } from '../../engine/countDown.ts';
import type { Node } from '../../engine/Node.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';

const SECONDS = 10;
/** The first games are offered. */
const OFFERED = 7;
/** Opacity of what the guide's darkness doesn't cover. */
const DARK = 72;

/** Has a new player choose his first game: the games come to the front of a darkened hall for some seconds. */
export class GameGuide {
  constructor(
    private readonly root: Node,
    private readonly layer: Node,
    private readonly games: Node,
    private readonly countdown: Label,
  ) {}

  get isOpen(): boolean {
    return this.root.active;
  }

  show(): void {
    if (this.isOpen) return;
    this.root.active = true;
    showNews(DARK);
    for (const game of this.games.children.slice(0, OFFERED)) game.setParent(this.layer, true);
    const tell = (left: number) => {
      this.countdown.text = `${left}S后自动关闭...`;
    };
    countDown(this.countdown, SECONDS, tell, () => this.hide());
  }

  /** Also ends the first guide when it was never open. */
  hide(): void {
    this.countdown.unscheduleAll();
    for (const [at, game] of [...this.layer.children].entries()) {
      game.setParent(this.games, true);
      game.index = at;
    }
    this.root.active = false;
    showNews(255);
    globalData.isFirstGuide = false;
  }
}

/** The news bar lies above the hall. */
function showNews(opacity: number): void {
  const bar = hub.uiManager.get_loaded_ui('UiMarquee');
  if (bar) bar.node.opacity = opacity;
}
