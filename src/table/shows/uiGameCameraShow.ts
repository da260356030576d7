import { AppConfig } from '../../core/config/AppConfig.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import { app } from '../../engine/app.ts';
import type { Node } from '../../engine/Node.ts';
import { cameraPicture } from '../../engine/Picture.ts';
import type { Camera } from '../../engine/space/Camera.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { dim, image, screen } from '../../ui/kit/elements/basic.ts';
import { handOf } from '../board/Board.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import { fovForScreen } from '../desk/ScreenFit.ts';
import { mjTools } from '../mjTools.ts';
import type { Seat, View } from '../protocol/seats.ts';
import { FULL_HAND_SIZE } from '../rules/hand.ts';
import { listenCameraKeys } from './cameraKeys.ts';
import { CAMERA_MOVES, type CameraStart } from './cameraMoves.ts';
import { playPlan, shortHandPlan } from './shortHandMoves.ts';
import { WinCamera } from './winCamera.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGameCameraShow: uiGameCameraShow;
  }
}

const FULL_EDGES = { left: 0, right: 0, top: 0, bottom: 0 };
/** Edges of the picture for hands at the sides of the table. They are filmed from further away, so it is enlarged. */
const ENLARGED_EDGES = { left: -320, right: -320, top: -90, bottom: -270 };

const cameraImage = (edge: typeof FULL_EDGES) =>
  image(null, { size: [1280 - edge.left - edge.right, 720 - edge.top - edge.bottom], edge });

const layout = screen({
  'bg@': screen(
    {
      // Hides the seats below, so that players don't try to tap them.
      dark: dim(1),
      sky: image('art://hall-night', { size: [1600, 960] }),
    },
    { hidden: true },
  ),
  'root@': screen({
    'sprite0@Sprite': cameraImage(FULL_EDGES),
    'sprite1@Sprite': cameraImage(ENLARGED_EDGES),
    'sprite2@Sprite': cameraImage(FULL_EDGES),
    'sprite3@Sprite': cameraImage(ENLARGED_EDGES),
    'flash@': image('art://light-glow', { size: [1700, 900], glow: true, opacity: 0 }),
  }),
});

/** Window that shows a winning hand through a moving camera while its tiles are turned up. */
@window('ui_game_base://uiGameCameraShow', layout)
export class uiGameCameraShow extends formOf(layout) {
  /** Null at tables without a camera for winning hands. */
  private winCamera: WinCamera | null = null;
  /** The sprite that shows the camera's picture. Null while no hand is filmed. */
  private currentSprite: Sprite | null = null;
  private onFilmed: (() => void) | null = null;

  override init(node: Node): void {
    super.init(node);
    this.winCamera = app.scene.root.componentBelow(WinCamera);
    this.winCamera?.clip.completed.on(() => this.reportEnd());
    if (import.meta.env?.MODE !== 'production' && AppConfig.DEBUG) this.stopOnDestroy(listenCameraKeys(this));
  }

  override onDestroy(): void {
    super.onDestroy();
    this.stopFilming();
  }

  registerAniEvent(handlers: Record<string, () => unknown>): void {
    this.winCamera?.events.registerAniEvent(handlers);
  }

  triggerAniEvent(name: string): void {
    this.winCamera?.events.onTriggerAniEvent(name);
  }

  /** Films a seat's hand with this camera move. `onFilmed` is called when the move has ended, unless it is stopped. */
  playAni(site: Seat, onFilmed: (() => void) | null = null, moveName = 'camera_move2'): void {
    this.destroyRender();

    const { winCamera } = this;
    if (!winCamera) {
      onFilmed?.();
      return;
    }

    this.onFilmed = onFilmed;
    this.root.opacity = 255;
    this.bg.opacity = 255;
    this.bg.active = true;
    (this as uiGameCameraShow).show();

    const view = mjTools.site_2_index(site);
    placeCamera(winCamera, view, CAMERA_MOVES[moveName]?.starts[view]);
    this.showPicture(view, winCamera.camera);

    // The hand at the bottom needs a different move if it has melds.
    const isAtBottom = site === globalData.ownerSite;
    const plan = isAtBottom ? shortHandPlan(moveName, this.handLength(site)) : null;
    if (plan) playPlan(plan, moveName, winCamera.camera.node, this);
    else winCamera.clip.play(moveName);
  }

  /** Shows the camera's picture on the sprite for the position of the filmed player. */
  private showPicture(view: View, camera: Camera): void {
    const sprites = [this.sprite0, this.sprite1, this.sprite2, this.sprite3];
    const sprite = sprites[view] ?? this.sprite0;
    this.currentSprite = sprite;

    const { width, height } = transformOf(sprite.node);
    const picture = cameraPicture(`win camera ${width}x${height}`, width, height);
    camera.target = picture;
    sprite.picture = picture;
  }

  /** Lights up the whole picture for a moment, like a flash of lightning. */
  flashLightning(): void {
    const { flash } = this;
    stopTweens(flash);
    flash.opacity = 255;
    tween(flash).to(0.6, { opacity: 0 }, { ease: 'quadIn' }).start();
  }

  /**
   * Called when the settlement opens or closes. On a slow device, the camera move may still be running, so it ends
   * here.
   */
  @listen_method(GmeventName.g_result_ui_show)
  onResult(): void {
    if (this.currentSprite) this.destroyRender();
  }

  /** Ends the film and hides the window, either at once or after the picture has faded out. */
  destroyRender(shouldFade = false): void {
    stopTweens(this.root);
    if (shouldFade) {
      this.fadeOut();
      return;
    }

    this.stopFilming();
    this.hide();
  }

  private fadeOut(): void {
    const fade = (node: Node) => tween(node).to(0.7, { opacity: 0 });
    const endFilm = () => this.destroyRender();
    tween(this.root).play(fade(this.root), fade(this.bg)).call(endFilm).start();
  }

  /** Stops the camera and removes its picture. The nodes may be gone already if the whole table is being removed. */
  private stopFilming(): void {
    const { winCamera, currentSprite } = this;
    if (winCamera?.node.isValid) {
      const { node: center, camera, clip } = winCamera;
      stopTweens(camera.node);
      clip.stop();
      camera.target = null;
      center.active = false;
    }

    if (currentSprite?.isValid) currentSprite.picture = null;
    this.currentSprite = null;

    if (this.bg.isValid) this.bg.active = false;
  }

  /** Tells the code that has started the film that it has ended. */
  private reportEnd(): void {
    const { onFilmed } = this;
    this.onFilmed = null;
    onFilmed?.();
  }

  private handLength(site: Seat): number {
    const seat = tableData(mjDataBase).board.seats[site];
    return seat ? handOf(seat).length : FULL_HAND_SIZE;
  }
}

/** Activates the camera and places it where a move over the hand of the player at `view` starts. */
function placeCamera(winCamera: WinCamera, view: View, place: CameraStart = { at: [0, 0, 0] }): void {
  const { node: center, startNode, camera } = winCamera;

  // All moves are defined for the bottom of the table, so the camera's center turns to the player's side.
  center.setRotation(0, 90 * view, 0);
  center.active = true;

  const { at, turn = [0, 0, 0] as const, fov } = place;
  startNode.setPosition(...at).setRotation(...turn);
  camera.node.setPosition(0, 0, 0).setRotation(0, 0, 0);
  if (fov) camera.fov = fovForScreen(fov);
}
