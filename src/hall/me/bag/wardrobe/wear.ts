import { D } from '../../../../core/config/D.ts';
import { kOrnamentType } from '../../../../core/constants/dress.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { hub } from '../../../../hub.ts';
import type { Wearable } from './shelves.ts';

declare module '../../../../core/events/Events.ts' {
  interface Events {
    on_bag_use_hallscene: [type: number, dressId: number];
    on_bag_use_ornament: [type: number, dressId: number];
    on_bag_use_specialeffects: [type: number, dressId: number];
    on_bag_use_voice: [game: number, voice: number];
  }
}

const DressType = kOrnamentType;
const { on_bag_use_ornament, on_bag_use_specialeffects, on_bag_use_dressup, on_bag_use_hallscene } = EventName;

type EquipEvent =
  | typeof on_bag_use_ornament
  | typeof on_bag_use_specialeffects
  | typeof on_bag_use_dressup
  | typeof on_bag_use_hallscene;

/** Events by type of skin, for listeners that only need some of the types. */
const EQUIP_EVENTS: Record<number, EquipEvent | undefined> = {
  [DressType.CARD_BACK]: on_bag_use_ornament,
  [DressType.DESKTOP]: on_bag_use_ornament,
  [DressType.EFFECT_GO_CARD]: on_bag_use_specialeffects,
  [DressType.EFFECT_HU]: on_bag_use_specialeffects,
  [DressType.EFFECT_OUT_CARD]: on_bag_use_specialeffects,
  [DressType.HEAD_FRAME]: on_bag_use_dressup,
  [DressType.CHAT_BUBBLE]: on_bag_use_dressup,
  [DressType.USER_TITLE]: on_bag_use_dressup,
  [DressType.HALL_SCENE]: on_bag_use_hallscene,
};

/**
 * Equips the skin and notifies all listeners. Returns false if the server refuses; the player has already seen an
 * error.
 */
export async function equipWearable({ dressId, voice }: Wearable): Promise<boolean> {
  const equip_type = D.itemDress[dressId]?.dressType ?? 0;
  const isEquipped = voice
    ? await hub.userBagManager.useVoice(voice.game, voice.id)
    : equip_type === DressType.USER_TITLE
      ? await hub.userManager.changeTitle(dressId)
      : await hub.userBagManager.useDress({ equip_type, equip_id: dressId });
  if (!isEquipped) return false;
  hub.UiToast.showToast('使用成功', 2);
  if (voice) eventMananger.sendEvent(EventName.on_bag_use_voice, voice.game, voice.id);
  else if (EQUIP_EVENTS[equip_type]) eventMananger.sendEvent(EQUIP_EVENTS[equip_type], equip_type, dressId);
  eventMananger.sendEvent(EventName.on_user_dress_changed);
  return true;
}

/** Removes the mark of a new skin immediately, and notifies the server. */
export function markDressSeen(wearable: Wearable): void {
  if (!wearable.isNew) return;
  wearable.isNew = false;
  const { dressId } = wearable;
  if (D.itemDress[dressId]?.dressType === DressType.USER_TITLE) void hub.userManager.updateTitle(dressId);
  else void hub.userBagManager.lookAtDress(dressId);
}
