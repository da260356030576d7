import { D } from '../../core/config/D.ts';
import { kOrnamentType, kPreviewFrom } from '../../core/constants/dress.ts';
import type { ItemDressRow } from '../../core/state/dress.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { registerSounds } from '../../engine/sound/sounds.ts';
import { me } from '../../services/player/me.ts';
import { BACKS, type BackName } from '../../ui/kit/styles.ts';

const { DESKTOP, EFFECT_HU, EFFECT_OUT_CARD, HALL_SCENE } = kOrnamentType;
const PLAIN = 'desk_Node_default';

/** How the voice introduces itself, before a table has brought its clips. */
registerSounds({
  'audio_xuezdd://sample': { say: '快点撒，紧到悬啥子呢！', file: 'ui-message', pitch: 1.25 },
});

/** Address of what shows the dress; a hall scene is seen as it is by day. */
export function pictureOf({ dressType, dressPreview = '', dressPrefab = '' }: ItemDressRow): string {
  const [night, day = night] = dressPrefab.split(',');
  return dressType === HALL_SCENE ? dressPreview + day : dressPreview;
}

/** Whether tiles can have that back. */
export const isBack = (name = ''): name is BackName => name in BACKS;

/** Whether the dress can be seen in its place before it is bought. */
export const isPreviewed = ({ dressType }: ItemDressRow): boolean =>
  [DESKTOP, EFFECT_HU, EFFECT_OUT_CARD, HALL_SCENE].some((type) => type === dressType);

/** What `uiTablePreview` is shown with. */
export function tablePreview(dress: ItemDressRow, dressid: number): [from: kPreviewFrom, meta: object] {
  const { dressType: subtype, dressPrefab: hupaiName } = dress;
  if (subtype === DESKTOP) return [kPreviewFrom.SHOPPINGMALL, { deskName: hupaiName }];
  if (subtype === HALL_SCENE) {
    return [kPreviewFrom.SHOPPINGMALL_HALL_SCENE, { deskName: pictureOf(dress), hupaiName, subtype, dressid }];
  }
  // An effect is seen on the desk that the player has.
  const own = globalData.bfID > 0 ? undefined : D.itemDress[me().eff_paizhuo ?? 0];
  return [kPreviewFrom.SHOP_SPECIAL_EFFECTS, { deskName: own?.dressPrefab ?? PLAIN, hupaiName, subtype }];
}
