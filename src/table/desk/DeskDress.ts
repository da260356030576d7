import { AppConfig } from '../../core/config/AppConfig.ts';
import { D } from '../../core/config/D.ts';
import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { settingHelper } from '../../core/records/SettingHelper.ts';
import { deskModelOf } from '../../core/state/dress.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { findAsset } from '../../engine/assets/assets.ts';
import { loadsBelow, preloadAssets, waitForLoads } from '../../engine/assets/preloading.ts';
import type { Stop } from '../../engine/clock.ts';
import type { Node } from '../../engine/Node.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { hub } from '../../hub.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { BACKS, type BackName, CLOTHS, chosenStyle } from '../../ui/kit/styles.ts';
import { ownFaces } from '../table.ts';
import { backMaterial, handFace, setTileBack, setTileFaces, tableFace } from '../tileFaces.ts';
import { setTileShadows } from '../tiles/TilePictures.ts';
import { coverPlainDesk, PLAIN_DESK } from './deskModels.ts';

const prefabOf = (name: string) => findAsset('prefab', `ab_effect://desk_model/${name}`);
const userDataOf = (uid: number) => hub.userManager.getLocalUserData(uid);

/**
 * Returns the name of the desk model for a player: that of the room if it has one, otherwise the player's desk skin. If
 * this client doesn't have the model, the plain desk is used.
 */
function deskNameFor(uid: number): string {
  const roomDesk = globalData.getMjconfig()?.table?.desk?.();
  const { eff_paizhuo: deskSkin } = userDataOf(uid);
  const playerDesk = deskModelOf(deskSkin);

  if (roomDesk && prefabOf(roomDesk)) return roomDesk;
  if (playerDesk && prefabOf(playerDesk)) return playerDesk;
  return PLAIN_DESK;
}

/** The skins that players choose for the table: the desk, its cloth, and the backs and faces of the tiles. */
export class DeskDress {
  private model: Node | null = null;
  /** Id of the player whose desk skin is shown. */
  private owner = 0;

  constructor(private readonly desk: Node) {}

  /** Shows the skins that players have chosen for the table, and applies changes at once. */
  wake(): Stop {
    this.showDeskOf(globalData.myUid);
    applyTableSkins();
    // Loads and paints the tiles now. None is visible before the first hand, which must not wait for them.
    void preloadAssets(handFace, tableFace, backMaterial);
    return combineStops(
      eventMananger.AddListener(EventName.on_setting_change, applyTableSkins),
      eventMananger.AddListener(EventName.gold_re_start_match, () => this.showDeskOf(globalData.myUid)),
      eventMananger.AddListener(EventName.on_user_change, ({ uid, prop }) => {
        if (prop === 'eff_paizhuo' && uid === this.owner) this.showDeskOf(uid);
        if (prop === 'eff_paibei' && uid === globalData.myUid) applyTableSkins();
      }),
    );
  }

  /** Whether the camera shows off the player's own desk when they sit down. */
  get hasEnterAnimation(): boolean {
    return D.itemDress[userDataOf(globalData.myUid).eff_paizhuo]?.enter_animation === 1;
  }

  /** Shows this player's desk skin, or the room's own desk if it has one. */
  showDeskOf(uid: number): void {
    this.owner = uid;

    const isCurrent = trackLatest(this.desk);
    const name = deskNameFor(uid);
    if (name === this.model?.name) return;

    const model = buildNode(prefabOf(name)!, name);
    // The old desk skin stays visible until the pictures of the new one have loaded.
    const pendingLoads = this.model ? loadsBelow(model) : [];
    if (!pendingLoads.length) {
      this.showModel(model);
      return;
    }

    void waitForLoads(pendingLoads).then(() => {
      if (isCurrent()) this.showModel(model);
      else model.destroy();
    });
  }

  private showModel(model: Node): void {
    this.model?.destroy();
    this.model = model;
    // Cloths don't write to the depth buffer, so things that stand on them have to be drawn later.
    this.desk.add(model, 0);
  }
}

/** Name of a device that is too slow to draw shadows. */
const DEVICE_WITHOUT_SHADOWS = 'iPad5,1';

/** Applies the cloth, backs, faces and shadows that the player has chosen. */
export function applyTableSkins(): void {
  const { desk_select: clothIndex, pai_select: backIndex, use_shadow } = settingHelper;
  const canDrawShadows = AppConfig.deviceName !== DEVICE_WITHOUT_SHADOWS;

  coverPlainDesk(CLOTHS[chosenStyle(CLOTHS, clothIndex)]);
  setTileBack(equippedBack() ?? chosenStyle(BACKS, backIndex));
  setTileFaces(settingHelper.hasLargeFaces, ownFaces());
  setTileShadows(use_shadow && canDrawShadows);
}

/**
 * Returns the tile back that the player has equipped, or null if there is none. In friend rooms, the plain back is
 * always used.
 */
function equippedBack(): BackName | null {
  if (globalData.isAmongFriends()) return 'jade';
  const name = D.itemDress[userDataOf(globalData.myUid).eff_paibei]?.dressPrefab;
  return name && name in BACKS ? (name as BackName) : null;
}
