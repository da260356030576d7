import { D } from '../../core/config/D.ts';
import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { settingHelper } from '../../core/records/SettingHelper.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Skeleton } from '../../engine/animation/Skeleton.ts';
import { app } from '../../engine/app.ts';
import { preloadAssets } from '../../engine/assets/preloading.ts';
import { Component } from '../../engine/Component.ts';
import type { Stop } from '../../engine/clock.ts';
import { registerClass } from '../../engine/registry.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { BlockInput } from '../../engine/widgets/BlockInput.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import type { UserChange } from '../../services/player/UserData.ts';
import { element, image, occluder, withComponent } from '../../ui/kit/elements/basic.ts';

declare module '../../ui/kit/layout.ts' {
  interface Kinds {
    HallBgComp: HallBgComp;
  }
}

export const DEFAULT_SCENE = 800000;
/** How often the background checks whether it is day or night, in seconds. */
const DAYLIGHT_INTERVAL = 60;

/** Returns true from 18:00 to 5:59. `hour` is the hour on the device's clock. */
export function isNight(hour: number): boolean {
  return hour >= 18 || hour <= 5;
}

/** Background of the hall: the player's scene, by day or by night. */
@registerClass('HallBgComp')
export class HallBgComp extends Component {
  enabledChange = true;
  /**
   * If `isSpine` is true, the scene is shown as an animation; otherwise, if `isSprite` is true, as a picture. If both
   * fields are false, the node keeps its own look.
   */
  isSpine = false;
  isSprite = true;
  /** Whether the picture of a scene was already set. */
  private hasScene = false;
  private stopListening: Stop = () => {};

  override onLoad(): void {
    this.schedule(() => void this.changeBg(), DAYLIGHT_INTERVAL);
    EventHelper.listen(this);
    this.stopListening = app.resized.on(() => this.fillScreen());
  }

  override onEnable(): void {
    void this.changeBg();
  }

  override onDestroy(): void {
    EventHelper.unlisten(this);
    this.stopListening();
  }

  @listen_method(EventName.on_user_change)
  on_user_change({ uid, prop, newValue }: UserChange): void {
    if (uid === globalData.myUid && prop === 'eff_hall') void this.changeBg(newValue);
  }

  /**
   * Applies the background that the player has chosen. Without this, the background of a player who used this device
   * before would stay, because `on_user_change` only reports changes.
   */
  @listen_method(EventName.on_sys_login)
  async applySavedScene(): Promise<void> {
    if (!globalData.loginState) return;
    const { eff_hall } = await hub.userManager.getMyHallUserInfo();
    if (this.isValid && eff_hall !== settingHelper.eff_hall) void this.changeBg(eff_hall);
  }

  /**
   * Shows the scene chosen in the settings, by day or by night. If a `sceneId` is given, that scene is first chosen
   * there.
   */
  async changeBg(sceneId = -1): Promise<void> {
    if (sceneId >= 0) settingHelper.eff_hall = sceneId;
    if (!this.enabledChange) return;

    const scene = savedScene();
    if (!scene) {
      hub.UiToast.showToast('切换日夜背景异常');
      return;
    }

    // A scene has the name of its picture at night, and usually a second one for the day.
    const [nightName = '', dayName = nightName] = `${scene.dressPrefab}`.split(',');
    const name = isNight(globalData.getNowTimeHours()) ? nightName : dayName;

    // If another scene is chosen while this one is loading, this one isn't shown.
    const isCurrent = trackLatest(this);
    if (this.isSpine) await this.showAnimation(`${scene.dressPreview ?? ''}${name}`, isCurrent);
    else if (this.isSprite) await this.showPicture(`resources://bigImg/${name}/spriteFrame`, isCurrent);
    if (!isCurrent()) return;

    this.fillScreen();
    hub.uiManager.get_loaded_ui('UiHallMain')?.set_role_active(!scene.show_role);
  }

  private async showAnimation(address: string, isCurrent: () => boolean): Promise<void> {
    const figure = await hub.assetHelper.load_res(address, 'skeleton');
    if (!figure || !isCurrent()) return;

    const skeleton = this.node.ensureComponent(Skeleton);
    skeleton.figure = figure;
    skeleton.play('animation', true);
  }

  private async showPicture(address: string, isCurrent: () => boolean): Promise<void> {
    const picture = await hub.assetHelper.load_res(address, 'picture');
    if (!picture) return;

    // A picture is empty until its file has loaded, so the previous scene stays until then. Only the first one is set at
    // once, because the hall waits for it before it opens.
    if (this.hasScene) await Promise.allSettled(preloadAssets(picture));
    if (!isCurrent()) return;

    this.hasScene = true;
    this.node.ensureComponent(Sprite).showFull(picture);
  }

  /** Enlarges the background if the screen is larger. */
  private fillScreen(): void {
    const { width, height } = transformOf(this.node);
    this.node.setScale(Math.max(app.size.width / width, app.size.height / height, 1));
  }
}

/** Returns the scene chosen in the settings. If it no longer exists, the default scene is chosen there instead. */
function savedScene() {
  if (!D.itemDress[settingHelper.eff_hall]) settingHelper.eff_hall = DEFAULT_SCENE;
  return D.itemDress[settingHelper.eff_hall];
}

const scenery = withComponent(occluder(image('art://hall-night')), 'HallBgComp', HallBgComp);

/**
 * Background of a screen: a night picture until the player's scene has loaded. Blocks touches, because the hall may be
 * below.
 */
export const hallBg = element<'HallBgComp' | 'Sprite'>(scenery.place, (node) => {
  scenery.build(node);
  node.addComponent(BlockInput);
});
