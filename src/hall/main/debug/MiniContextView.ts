import { app } from '../../../engine/app.ts';
import { Component } from '../../../engine/Component.ts';
import type { OpenDataContext } from '../../../engine/miniGame/host.ts';
import type { Picture } from '../../../engine/Picture.ts';
import { registerClass } from '../../../engine/registry.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { platform } from '../../../net/miniGame/platform.ts';

export const SubRankType = { pass: 0, friend: 1, over: 2 } as const;
export type SubRankType = (typeof SubRankType)[keyof typeof SubRankType];

const EVENT_NAMES = ['pass', 'friend', 'over'];

/**
 * Shows one of the platform's friend rankings in the size of the node. Unused so far; for windows that compare the
 * player with friends on the platform.
 */
@registerClass('MiniContextView')
export class MiniContextView extends Component {
  /**
   * All views with friend rankings. The platform has only one canvas for them, so a view that opens stops those that
   * show another kind of ranking.
   */
  static readonly SubComponentArr: MiniContextView[] = [];
  type: SubRankType = SubRankType.friend;
  private context?: OpenDataContext;

  override onLoad(): void {
    this.context = platform()?.getOpenDataContext();
    MiniContextView.SubComponentArr.push(this);
  }

  override onEnable(): void {
    // All views draw the same canvas. From now on it contains this ranking, so views of other rankings have to stop.
    const otherViews = MiniContextView.SubComponentArr.filter(({ type }) => type !== this.type);
    for (const view of otherViews) {
      if (view.isValid) view.stopDrawing();
      else forgetView(view);
    }

    // Ask the platform to draw this ranking.
    this.sendViewport();
    this.context?.postMessage({ event: EVENT_NAMES[this.type] });
  }

  private stopDrawing(): void {
    this.unscheduleAll();
    this.enabled = false;
  }

  override update(): void {
    if (this.context) this.node.ensureComponent(Sprite).picture = pictureOf(this.context.canvas);
  }

  override onDestroy(): void {
    forgetView(this);
  }

  /** Tells the platform where on the screen the ranking is, in screen pixels. */
  private sendViewport(): void {
    if (!this.context) return;

    const { canvas } = this.context;
    const { worldBox, width, height } = transformOf(this.node);
    canvas.width = width;
    canvas.height = height;

    // The client's coordinates start in the middle of the screen, those of the platform at its edge.
    const data = {
      x: worldBox.x * app.scale + app.screen.width / 2,
      y: worldBox.y * app.scale + app.screen.height / 2,
      width: worldBox.width * app.scale,
      height: worldBox.height * app.scale,
    };
    this.context.postMessage({ event: 'viewport', data });
  }
}

/** Returns a picture of what the platform has drawn by now. */
export function pictureOf(canvas: HTMLCanvasElement): Picture {
  const { width, height } = canvas;
  const source = (brush: CanvasRenderingContext2D) => brush.drawImage(canvas, 0, 0, width, height);
  return { address: `open data ${width}x${height}`, width, height, live: true, source };
}

function forgetView(view: MiniContextView): void {
  const views = MiniContextView.SubComponentArr;
  const index = views.indexOf(view);
  if (index >= 0) views.splice(index, 1);
}
