import { app } from '../../engine/app.ts';
import { Component } from '../../engine/Component.ts';
import type { Stop } from '../../engine/clock.ts';
import { cameraPicture, type Picture } from '../../engine/Picture.ts';
import { named } from '../../engine/registry.ts';
import { Camera } from '../../engine/space/Camera.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { plain } from '../../ui/kit/skins/parts.ts';

declare module '../../ui/kit/layout.ts' {
  interface Kinds {
    ScreenSnapshotComp: ScreenSnapshotComp;
  }
}

/** The snapshot is that many times smaller than the screen. */
const COARSE = 10;
const DARK = '#808080';

/** The still that is shown, and before how many windows. */
let still: { picture: Picture; windows: number; end: Stop } | null = null;

/**
 * A dark still of the scene behind a window that fills the screen: meanwhile the scene's camera rests. Without a
 * camera there is nothing costly behind it, and it only darkens.
 */
@named('ScreenSnapshotComp')
export class ScreenSnapshotComp extends Component {
  private isWatching = false;

  override onEnable(): void {
    const sprite = this.node.need(Sprite);
    const camera = app.scene.root.find('camera_root/Main Camera')?.component(Camera);
    this.isWatching = !!camera;
    if (!camera) {
      sprite.assign({ picture: plain('#000000', 0.5), color: '#ffffff' });
      return;
    }
    still ??= take(camera);
    still.windows++;
    sprite.assign({ picture: still.picture, color: DARK });
  }

  override onDisable(): void {
    this.node.need(Sprite).picture = null;
    if (!this.isWatching || !still || --still.windows) return;
    still.end();
    still = null;
  }
}

/** The camera draws the picture once and then rests until the end. */
function take(camera: Camera): NonNullable<typeof still> {
  const width = Math.ceil(app.size.width / COARSE);
  const height = Math.ceil(app.size.height / COARSE);
  const picture = cameraPicture(`snapshot://${width}x${height}`, width, height);
  camera.target = picture;
  const stop = app.frameEnd.on(() => {
    stop();
    camera.assign({ target: null, enabled: false });
  });
  const end = () => {
    stop();
    if (camera.isValid) camera.assign({ target: null, enabled: true });
  };
  return { picture, windows: 0, end };
}
