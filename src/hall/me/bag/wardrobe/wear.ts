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

const typeOf = ({ dressId }: Wearable): number => D.itemDress[dressId]?.dressType ?? 0;

/**
 * Equips the skin and notifies all listeners. Returns false if the request failed or the server refused; the player has
 * already seen an error.
 */
export async function equipWearable(wearable: Wearable): Promise<boolean> {
  const isAccepted = await requestEquip(wearable);
  if (!isAccepted) return false;

  hub.UiToast.showToast('使用成功', 2);
  notifyOfType(wearable);
  eventMananger.sendEvent(EventName.on_user_dress_changed);

  return true;
}

/** Notifies the listeners that only need some of the types. */
function notifyOfType(wearable: Wearable): void {
  const { dressId, voice } = wearable;
  if (voice) {
    eventMananger.sendEvent(EventName.on_bag_use_voice, voice.game, voice.id);
    return;
  }

  const type = typeOf(wearable);
  const equipEvent = EQUIP_EVENTS[type];
  if (equipEvent) eventMananger.sendEvent(equipEvent, type, dressId);
}

/** Voices, titles and all other skins are equipped with different requests. */
function requestEquip(wearable: Wearable) {
  const { dressId, voice } = wearable;
  const type = typeOf(wearable);
  if (voice) return hub.userBagManager.useVoice(voice.game, voice.id);
  if (type === DressType.USER_TITLE) return hub.userManager.changeTitle(dressId);
  return hub.userBagManager.useDress({ equip_type: type, equip_id: dressId });
}

/** Removes the mark of a new skin immediately, and notifies the server. */
export function markDressSeen(wearable: Wearable): void {
  if (!wearable.isNew) return;
  wearable.isNew = false;
  if (typeOf(wearable) === DressType.USER_TITLE) void hub.userManager.updateTitle(wearable.dressId);
  else void hub.userBagManager.lookAtDress(wearable.dressId);
}
