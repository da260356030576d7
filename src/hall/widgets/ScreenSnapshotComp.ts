import { app } from '../../engine/app.ts';
import { Component } from '../../engine/Component.ts';
import type { Stop } from '../../engine/clock.ts';
import { cameraPicture, type Picture } from '../../engine/Picture.ts';
import { registerClass } from '../../engine/registry.ts';
import { Camera } from '../../engine/space/Camera.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { solidColor } from '../../ui/kit/skins/parts.ts';

declare module '../../ui/kit/layout.ts' {
  interface Kinds {
    ScreenSnapshotComp: ScreenSnapshotComp;
  }
}

/** The snapshot is this many times smaller than the screen. */
const DOWNSCALE_FACTOR = 10;
/** Names of the scene's own camera and of its parent. */
const SceneCamera = { PARENT: 'camera_root', NAME: 'Main Camera' } as const;
const DARK_TINT = '#808080';

/** The snapshot that is shown, and the number of windows in front of it. */
let snapshot: { picture: Picture; windows: number; end: Stop } | null = null;

/**
 * Background of a full-screen window. If the scene has a camera of its own, shows a dark snapshot of the scene and
 * switches the camera off to save work. Otherwise, only darkens what is behind the window. Unused so far; for windows
 * above a table or town with such a camera.
 */
@registerClass('ScreenSnapshotComp')
export class ScreenSnapshotComp extends Component {
  private usesSnapshot = false;

  override onEnable(): void {
    const sprite = this.node.ensureComponent(Sprite);
    const camera = app.scene.root.child(SceneCamera.PARENT)?.child(SceneCamera.NAME)?.component(Camera);
    this.usesSnapshot = !!camera;

    if (!camera) {
      sprite.assign({ picture: solidColor('#000000', 0.5), color: '#ffffff' });
      return;
    }

    // All open windows share one snapshot. It ends when the last of them closes.
    snapshot ??= takeSnapshot(camera);
    snapshot.windows++;
    sprite.assign({ picture: snapshot.picture, color: DARK_TINT });
  }

  override onDisable(): void {
    this.node.ensureComponent(Sprite).picture = null;
    if (!this.usesSnapshot || !snapshot) return;

    snapshot.windows--;
    if (snapshot.windows > 0) return;

    // No window is in front of the scene any more, so the camera has to draw it again.
    snapshot.end();
    snapshot = null;
  }
}

/** Makes the camera draw the picture once, and then switches the camera off until `end` is called. */
function takeSnapshot(camera: Camera): NonNullable<typeof snapshot> {
  const width = Math.ceil(app.size.width / DOWNSCALE_FACTOR);
  const height = Math.ceil(app.size.height / DOWNSCALE_FACTOR);
  const picture = cameraPicture(`snapshot://${width}x${height}`, width, height);
  camera.target = picture;

  // At the end of this frame, the camera has drawn the picture and isn't needed any more.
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
