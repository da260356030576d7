import { D } from '../../../core/config/D.ts';
import { kOrnamentType, kPreviewFrom } from '../../../core/constants/dress.ts';
import type { ItemDressRow } from '../../../core/state/dress.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { hub } from '../../../hub.ts';
import { me } from '../../../services/player/me.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import type { PreviewMeta } from './uiTablePreview.ts';

const { DESKTOP, EFFECT_HU, EFFECT_OUT_CARD, EFFECT_GO_CARD, HALL_SCENE } = kOrnamentType;
const DEFAULT_DESK = 'desk_Node_default';
const PREVIEWED_TYPES: (number | undefined)[] = [DESKTOP, EFFECT_HU, EFFECT_OUT_CARD, EFFECT_GO_CARD, HALL_SCENE];

/** Whether the skin can be previewed in the place where it is used. */
export const isPreviewed = ({ dressType }: ItemDressRow): boolean => PREVIEWED_TYPES.includes(dressType);

/** Address of the daytime picture of a hall scene. */
export function sceneByDay({ dressPreview = '', dressPrefab = '' }: ItemDressRow): string {
  const [night, day = night] = dressPrefab.split(',');
  return dressPreview + day;
}

/** Previews a skin in place: a table, an effect on the player's own table, or a hall scene. */
export function previewDress(dressId: number, from: kPreviewFrom = kPreviewFrom.SHOPPINGMALL): void {
  const row = D.itemDress[dressId];
  if (row?.dressPrefab) showForm('uiTablePreview', from, previewMetaOf(row, dressId));
  else hub.UiToast.showToast(row?.dressType === HALL_SCENE ? 'spine 动画名字' : '产品没配桌子dressPrefab');
}

/** Returns what the preview window has to show for a skin. */
function previewMetaOf(row: ItemDressRow, dressid: number): PreviewMeta {
  const { dressType: subtype, dressPrefab: name = '' } = row;
  if (subtype === DESKTOP) return { deskName: name };
  if (subtype === HALL_SCENE) return { deskName: sceneByDay(row), hupaiName: name, subtype, dressid };

  // All other types are effects, which are shown on the player's own table.
  const deskName = ownDeskName();
  if (subtype === EFFECT_GO_CARD) return { deskName, xingpai: name, subtype };
  return { deskName, hupaiName: name, subtype };
}

/** Returns the name of the player's table skin. Friend rooms always use the default one. */
function ownDeskName(): string {
  if (globalData.isAmongFriends()) return DEFAULT_DESK;
  const { eff_paizhuo: tableSkin = 0 } = me();
  return D.itemDress[tableSkin]?.dressPrefab || DEFAULT_DESK;
}
