import { app } from '../../../engine/app.ts';
import { Component } from '../../../engine/Component.ts';
import { clock } from '../../../engine/clock.ts';
import { registerClass } from '../../../engine/registry.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { text } from '../../../ui/kit/elements/basic.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';

const NODE_NAME = 'frame stats';

/** Shows the frame rate and the longest frame, updated every second. */
@registerClass('FrameStats')
class FrameStats extends Component {
  private frames = 0;
  private periodStart = clock.now();
  private lastFrame = this.periodStart;
  private longest = 0;

  override update(): void {
    const now = clock.now();
    this.frames++;
    this.longest = Math.max(this.longest, now - this.lastFrame);
    this.lastFrame = now;
    const passed = now - this.periodStart;
    if (passed < 1000) return;
    const rate = Math.round((1000 * this.frames) / passed);
    this.node.component(Label)!.text = `FPS ${rate}  max ${Math.round(this.longest)} ms`;
    this.periodStart = now;
    this.frames = this.longest = 0;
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
