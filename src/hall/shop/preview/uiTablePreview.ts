import { D } from '../../../core/config/D.ts';
import { DACHU_EFFECT_RES } from '../../../core/constants/DACHU_EFFECT_RES.ts';
import { kOrnamentType, kPreviewFrom } from '../../../core/constants/dress.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { app } from '../../../engine/app.ts';
import { pictureAt } from '../../../engine/assets/pictures.ts';
import { preloadAssets } from '../../../engine/assets/preloading.ts';
import { log } from '../../../engine/log.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { soundOfWin } from '../../../table/shows/winEffects.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, image, screen, text } from '../../../ui/kit/elements/basic.ts';
import { backBtn, btn } from '../../../ui/kit/elements/buttons.ts';
import { skeleton } from '../../../ui/kit/elements/figures.ts';
import { toggle } from '../../../ui/kit/elements/inputs.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { buildNode, type Element } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { CoveredForms } from './coveredForms.ts';
import { PreviewTable } from './PreviewTable.ts';

const { EFFECT_HU, EFFECT_OUT_CARD, EFFECT_GO_CARD, HALL_SCENE } = kOrnamentType;

/** What the preview shows: a table, with or without an effect on it, or a hall scene. */
export interface PreviewMeta {
  /** Name of the table to show; for a hall scene, the address of its picture. */
  deskName: string;
  /** A value of `kOrnamentType`; absent if only the table is previewed. */
  subtype?: number;
  /**
   * Name of the effect for a win or a discard. For a hall scene, the names of its night picture and its day picture,
   * separated by a comma.
   */
  hupaiName?: string;
  /** Name of the animations that announce the player's calls, such as pong and kong. */
  xingpai?: string;
  dressid?: number;
}

const layout = screen({
  'bg_spine@Sprite': image(null, {}),
  'effect@': group({}, {}),
  'xingpai@': group({ at: [0, 40] }, { 'xpSpine@Skeleton': skeleton(null) }),
  'btnExit@': backBtn({ size: [72, 72], edge: { left: 24, top: 20 } }),
  'btnPlay@': btn('再看一次', {
    size: [210, 66],
    color: 'jade',
    icon: 'art://glyph-play',
    edge: { right: 30, bottom: 190 },
  }),
  'nightBar@': darkPanel(
    { size: [196, 64], radius: 32, edge: { right: 24, top: 24 } },
    {
      word: text('夜晚', { at: [-48, 0], fontSize: 26, weight: 700, color: INK.cream }),
      'toggle_night@Toggle': toggle({ at: [36, 0] }),
    },
  ),
});

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiTablePreview: uiTablePreview;
  }
}

/** Previews a skin where it will be used: on a complete table or as the hall's background. */
@window('hall_preview://uiTablePreview', layout)
export class uiTablePreview extends formOf(layout) {
  from: kPreviewFrom = kPreviewFrom.SHOPPINGMALL;
  private meta: PreviewMeta = { deskName: '' };
  private table: PreviewTable | null = null;
  private readonly covered = new CoveredForms();
  private replay: () => void = () => {};

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btnPlay).Click(() => this.replay());
    this.toggle_night.changed.on(() => this.showScene());
    // Plays the animations of all calls (such as pong and kong) one after the other, in a loop.
    this.xpSpine.completed.on((name) => this.playNextCall(name));
    this.stopOnDestroy(app.resized.on(() => this.updateBgSize()));
  }

  override reload(from: kPreviewFrom = kPreviewFrom.SHOPPINGMALL, meta: PreviewMeta = { deskName: '' }): void {
    this.from = from;
    this.meta = meta;
    this.clear();
    if (meta.subtype === HALL_SCENE) this.openScene();
    else void this.openDesk();
  }

  /** Also called when the window is hidden by other code, for example after a new sign-in. */
  override onPlayHideEnd(): void {
    this.clear();
  }

  override onDestroy(): void {
    this.covered.show();
    this.table?.destroy();
    super.onDestroy();
  }

  private clear(): void {
    this.covered.show();
    this.table?.hide();
    this.effect.removeChildren();
    this.xpSpine.figure = null;
    this.replay = () => {};
    for (const part of [this.bg_spine.node, this.xingpai, this.btnPlay, this.nightBar]) part.active = false;
  }

  // ---- the hall

  private openScene(): void {
    // The switch between night and day is only shown if the scene has a picture for each of them.
    const [nightName, dayName] = this.sceneNames;
    const hasTwoPictures = !!dayName && nightName !== dayName;
    this.nightBar.active = !!this.meta.dressid && hasTwoPictures;
    this.toggle_night.setSilently(false);

    this.covered.hide();
    void this.changeHallScence(this.meta.deskName);
  }

  private get sceneNames(): string[] {
    return (this.meta.hupaiName ?? '').split(',');
  }

  private showScene(): void {
    const { dressPrefab = '', dressPreview = '' } = D.itemDress[this.meta.dressid ?? 0] ?? {};
    const [nightName, dayName = nightName] = dressPrefab.split(',');
    void this.changeHallScence(dressPreview + (this.toggle_night.isChecked ? nightName : dayName));
  }

  /** Shows a picture of the scene. The previous one stays until its file has loaded, so that the screen isn't black. */
  async changeHallScence(address: string): Promise<void> {
    const isCurrent = this.trackOpening('scene');
    const picture = address && pictureAt(address);
    if (!picture) return;

    await Promise.allSettled(preloadAssets(picture));
    if (!isCurrent()) return;

    this.bg_spine.node.active = true;
    this.bg_spine.showFull(picture);
    this.updateBgSize();
  }

  updateBgSize(): void {
    const { picture } = this.bg_spine;
    if (!picture) return;
    this.bg_spine.node.setScale(Math.max(app.size.width / picture.width, app.size.height / picture.height));
  }

  // ---- a table

  private async openDesk(): Promise<void> {
    const name = globalData.adapt_desk(this.meta.deskName);
    const isCurrent = this.trackOpening();

    this.table ??= new PreviewTable();
    if (!this.table.has(name)) await this.loadDesk(this.table, name, isCurrent);
    const isLoaded = this.table.has(name);
    if (!isCurrent() || !isLoaded) return;

    // Hide the other windows, which would cover the table.
    this.covered.hide();
    this.table.show(name);
    await this.showEffect(isCurrent);
  }

  /** Loads the 3D model of a table skin and adds it to the preview. If loading fails, the player sees an error. */
  private async loadDesk(table: PreviewTable, name: string, isCurrent: () => boolean): Promise<void> {
    table.hide();

    const address = `ab_effect://desk_model/${name}`;
    const hideWaiting = hub.UiWaiting.showWaiting('加载中');
    const model = await hub.assetHelper.load_res(address, 'prefab');
    hideWaiting();
    if (!isCurrent()) return;

    if (model) table.addDeskModel(name, model);
    else hub.UiToast.showToast(`请检查装扮:${address}`);
  }

  /** Shows the previewed effect on the table, if there is one. */
  private async showEffect(isCurrent: () => boolean): Promise<void> {
    const { subtype, hupaiName: effectName = '', xingpai: callsName = '' } = this.meta;
    if (!subtype) return;

    // An effect belongs to the player's calls (such as pong and kong), to a win, or to a discard.
    const isDiscardEffect = subtype === EFFECT_OUT_CARD && !!DACHU_EFFECT_RES[effectName];
    if (subtype === EFFECT_GO_CARD) await this.loadXingPaiSpine(`ab_effect://spine/caozuo/${callsName}`, isCurrent);
    else if (subtype === EFFECT_HU) await this.loadWinEffect(effectName, isCurrent);
    else if (isDiscardEffect) this.table!.lightDiscard(effectName);
    else log.error('no effect is called', effectName);
  }

  private async loadWinEffect(name: string, isCurrent: () => boolean): Promise<void> {
    const address = `ab_effect://hupai_particle/${name}`;
    const effect = await hub.assetHelper.load_res(address, 'prefab');
    if (!isCurrent()) return;
    if (!effect) {
      hub.UiToast.showToast(`请检查特效:${address}`);
      return;
    }

    this.btnPlay.active = true;
    this.replay = () => this.playWinEffect(name, effect);
    this.replay();
  }

  private playWinEffect(name: string, effect: Element<any, any>): void {
    const { x, y } = this.table!.middle;
    this.effect.removeChildren();
    this.effect.setPosition(x, y);
    buildNode(effect, name, this.effect);
    hub.AudioHelper.Self?.playClip(soundOfWin(name));
  }

  private async loadXingPaiSpine(address: string, isCurrent: () => boolean): Promise<void> {
    const figure = await hub.assetHelper.load_res(address, 'skeleton');
    if (!isCurrent()) return;
    if (!figure?.animations.length) {
      hub.UiToast.showToast(`请检查特效:${address}`);
      return;
    }

    this.xingpai.active = true;
    this.xpSpine.figure = figure;
    this.playNextCall('');
  }

  private playNextCall(name: string): void {
    const { animations = [] } = this.xpSpine.figure ?? {};
    const nextIndex = (animations.indexOf(name) + 1) % animations.length;
    const nextAnimation = animations[nextIndex];
    if (nextAnimation) this.xpSpine.play(nextAnimation);
  }
}
