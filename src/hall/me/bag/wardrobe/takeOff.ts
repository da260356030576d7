import { D } from '../../../../core/config/D.ts';
import { kOrnamentType } from '../../../../core/constants/dress.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { hub } from '../../../../hub.ts';
import { me } from '../../../../services/player/me.ts';
import { WORN_FIELDS } from '../../../../services/player/wornFields.ts';

const { DESKTOP, CARD_BACK } = kOrnamentType;

/** The plain skins of the table and the backs of the tiles. */
const PLAIN_SKINS = { [DESKTOP]: 'desk_Node_default', [CARD_BACK]: 'bg0' } as const;

export type PlainSkinType = keyof typeof PLAIN_SKINS;

/**
 * Returns the id of the equipped skin if it hides the color chosen in the settings, or null for the plain skin, which
 * shows it.
 */
export function skinOverColor(type: PlainSkinType): number | null {
  const equippedId = me()[WORN_FIELDS[type]];
  const equippedSkin = D.itemDress[equippedId];
  const isPlain = !equippedSkin || equippedSkin.dressPrefab === PLAIN_SKINS[type];
  return isPlain ? null : equippedId;
}

/** Replaces the skin of the table or of the tiles' backs with the plain one, so that the chosen color is visible. */
export async function equipPlainSkin(equip_type: PlainSkinType): Promise<void> {
  if (skinOverColor(equip_type) === null) return;

  const plainId = plainSkinId(equip_type);
  if (plainId === null) return;

  const isAccepted = await hub.userBagManager.useDress({ equip_type, equip_id: plainId });
  if (isAccepted) eventMananger.sendEvent(EventName.on_user_dress_changed);
}

function plainSkinId(type: PlainSkinType): number | null {
  for (const [id, skin] of Object.entries(D.itemDress)) {
    if (skin?.dressType === type && skin.dressPrefab === PLAIN_SKINS[type]) return Number(id);
  }

  return null;
}
