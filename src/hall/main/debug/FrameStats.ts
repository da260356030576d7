import { app } from '../../../engine/app.ts';
import { Component } from '../../../engine/Component.ts';
import { clock } from '../../../engine/clock.ts';
import { registerClass } from '../../../engine/registry.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { text } from '../../../ui/kit/elements/basic.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';

const NODE_NAME = 'frame stats';
/** How often the displayed frame rate is updated, in milliseconds. */
const UPDATE_INTERVAL = 1000;

/** Shows the frame rate and the longest frame, updated every second. */
@registerClass('FrameStats')
class FrameStats extends Component {
  private frameCount = 0;
  private periodStart = clock.now();
  private lastFrameTime = this.periodStart;
  private longestFrame = 0;

  override update(): void {
    const now = clock.now();
    this.frameCount++;
    this.longestFrame = Math.max(this.longestFrame, now - this.lastFrameTime);
    this.lastFrameTime = now;

    const elapsed = now - this.periodStart;
    if (elapsed < UPDATE_INTERVAL) return;

    const framesPerSecond = Math.round((1000 * this.frameCount) / elapsed);
    this.node.component(Label)!.text = `FPS ${framesPerSecond}  max ${Math.round(this.longestFrame)} ms`;
    this.periodStart = now;
    this.frameCount = 0;
    this.longestFrame = 0;
  }
}

/** Shows the frame rate in the lower left corner, in front of everything and in all scenes. */
export function showFrameStats(): void {
  if (app.persistent.child(NODE_NAME)) return;

  const label = text('', { fontSize: 20, color: INK.sum, outline: '#000000', outlineWidth: 4, anchor: [0, 0] });
  const node = buildNode(label, NODE_NAME, app.persistent);
  const updatePosition = () => node.setPosition(12 - app.size.width / 2, 8 - app.size.height / 2);

  updatePosition();
  app.resized.on(updatePosition);
  node.addComponent(FrameStats);
}
