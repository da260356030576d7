/*
 * Covers the screen with a dimmed ground and a looping skeleton, and fades out and closes once
 * MATCH_MATE_SUSS arrives. The fade changes the root node's opacity, so the next opening has to
 * undo it before the new figure is loaded.
 */
import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { dim, screen } from '../../ui/kit/elements/basic.ts';
import { skeleton } from '../../ui/kit/elements/figures.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    MatchStartWindow: MatchStartWindow;
  }
}

const layout = screen({
  'root_node@': screen({ ground: dim(0.5), 'aniNode@Skeleton': skeleton(null) }),
});

/** Window that plays an animation until the tournament has found a table for the player. */
@window('table_match://MatchStartWindow', layout)
export class MatchStartWindow extends formOf(layout) {
  override reload(figure: string, animation: string): void {
    // A fade still running from the previous opening would go on and hide the window just after it
    // was opened again.
    stopTweens(this.root_node);
    this.root_node.opacity = 255;
    this.aniNode.node.active = false;
    void this.showFigure(figure, animation);
  }

  private async showFigure(figure: string, animation: string): Promise<void> {
    const isCurrent = this.trackOpening();
    const loadedFigure = await hub.assetHelper.load_res(figure, 'skeleton');
    // Loading takes time, so a figure that belongs to an earlier opening must not be put into the
    // current one.
    if (!loadedFigure || !isCurrent()) return;
    this.aniNode.figure = loadedFigure;
    this.aniNode.play(animation, true);
    this.aniNode.node.active = true;
  }

  @listen_method(EventName.MATCH_MATE_SUSS)
  onTable(): void {
    if (!this.node.active) return;
    tween(this.root_node)
      .to(0.5, { opacity: 0 })
      .call(() => this.hide())
      .start();
  }
}
