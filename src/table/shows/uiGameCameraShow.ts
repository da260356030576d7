import { AppConfig } from '../../core/config/AppConfig.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import { Clip } from '../../engine/animation/Clip.ts';
import { app } from '../../engine/app.ts';
import type { Node } from '../../engine/Node.ts';
import { cameraPicture } from '../../engine/Picture.ts';
import { Camera } from '../../engine/space/Camera.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { AniEvent } from '../../ui/delegate/AniEvent.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { dim, image, screen } from '../../ui/kit/elements/basic.ts';
import { handOf } from '../board/Board.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import { mjTools } from '../mjTools.ts';
import type { Seat, View } from '../protocol/seats.ts';
import { FULL_HAND_SIZE } from '../rules/hand.ts';
import { listenCameraKeys } from './cameraKeys.ts';
import { CAMERA_MOVES, type CameraStart } from './cameraMoves.ts';
import { playPlan, shortHandPlan } from './shortHandMoves.ts';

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

/** Places the camera where a move starts. */
function placeCamera(cameraNode: Node, start: CameraStart = { at: [0, 0, 0] }): void {
  const { at, turn = [0, 0, 0] as const, fov } = start;
  cameraNode.parent!.setPosition(...at).setRotation(...turn);
  cameraNode.setPosition(0, 0, 0).setRotation(0, 0, 0);
  if (fov) cameraNode.ensureComponent(Camera).fov = fov;
}

/** Window that shows a winning hand through a moving camera while its tiles are turned up. */
@window('ui_game_base://uiGameCameraShow', layout)
export class uiGameCameraShow extends formOf(layout) {
  private center: Node | null = null;
  private cameraNode: Node | null = null;
  private currentSprite: Sprite | null = null;
  private onFilmed: (() => void) | null = null;

  override init(node: Node): void {
    super.init(node);
    this.center = app.scene.root.find('camera_root/center');
    this.cameraNode = this.center?.find('offset/ani camera') ?? null;
    this.cameraNode?.component(Clip)?.completed.on(() => this.finish());
    if (import.meta.env?.MODE !== 'production' && AppConfig.DEBUG) this.stopOnDestroy(listenCameraKeys(this));
  }

  override onDestroy(): void {
    super.onDestroy();
    this.stopFilming();
  }

  registerAniEvent(handlers: Record<string, () => unknown>): void {
    this.cameraNode?.component(AniEvent)?.registerAniEvent(handlers);
  }

  triggerAniEvent(name: string): void {
    this.cameraNode?.component(AniEvent)?.onTriggerAniEvent(name);
  }

  /** Films a seat's hand with this camera move. */
  playAni(site: Seat, onFilmed: (() => void) | null = null, moveName = 'camera_move2'): void {
    this.root.opacity = this.bg.opacity = 255;
    this.destroyRender();

    const { center, cameraNode } = this;
    if (!center || !cameraNode) {
      onFilmed?.();
      return;
    }

    this.onFilmed = onFilmed;
    this.bg.active = true;
    (this as uiGameCameraShow).show();

    // All moves are defined for the bottom of the table, so the camera's center turns to the player's side.
    const view = mjTools.site_2_index(site);
    center.setRotation(0, 90 * view, 0);
    center.active = true;
    placeCamera(cameraNode, CAMERA_MOVES[moveName]?.starts[view]);
    this.showPicture(view, cameraNode.ensureComponent(Camera));

    // The hand at the bottom needs a different move if it has melds.
    const isAtBottom = site === globalData.ownerSite;
    const plan = isAtBottom ? shortHandPlan(moveName, this.handLength(site)) : null;
    if (plan) playPlan(plan, moveName, cameraNode, this);
    else cameraNode.ensureComponent(Clip).play(moveName);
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

  /** Ends the film, either at once or by fading out. */
  destroyRender(shouldFade = false): void {
    stopTweens(this.root);

    if (shouldFade) {
      const fadeOut = (node: Node) => tween(node).to(0.7, { opacity: 0 });
      const endFilm = () => this.destroyRender();
      tween(this.root).play(fadeOut(this.root), fadeOut(this.bg)).call(endFilm).start();
      return;
    }

    this.stopFilming();
    this.hide();
  }

  /**
   * Called when the settlement opens or closes. On a slow device, the camera move may still be running, so it ends
   * here.
   */
  @listen_method(GmeventName.g_result_ui_show)
  onResult(): void {
    if (this.currentSprite) this.destroyRender();
  }

  /** Stops the camera and removes its picture. The nodes may be gone already if the whole table is being removed. */
  private stopFilming(): void {
    const { center, cameraNode } = this;
    if (cameraNode?.isValid) {
      stopTweens(cameraNode);
      cameraNode.component(Clip)?.stop();
      cameraNode.ensureComponent(Camera).target = null;
      center!.active = false;
    }

    if (this.currentSprite?.isValid) this.currentSprite.picture = null;
    this.currentSprite = null;

    if (this.bg.isValid) this.bg.active = false;
  }

  private finish(): void {
    const { onFilmed } = this;
    this.onFilmed = null;
    onFilmed?.();
  }

  private handLength(site: Seat): number {
    const seat = tableData(mjDataBase).board.seats[site];
    return seat ? handOf(seat).length : FULL_HAND_SIZE;
  }
}
