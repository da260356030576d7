/*
 * Translates both user ids of a throw into seats and then views, and hands them to the players'
 * window. Without that window, the message has no effect.
 */
import { hub } from '../../hub.ts';
import { mjTools } from '../mjTools.ts';

/** Shows an item that one player throws at another. */
export function handleThrow(
  _client: unknown,
  message: { sender_id: number; target_user_id: number; goods_id: number },
): void {
  const viewOf = (uid: number) => mjTools.site_2_index(mjTools.getUidToSiteInGame(uid));
  const { sender_id: thrower, target_user_id: target, goods_id: item } = message;
  hub.uiManager.get_loaded_ui('UiGameUser')?.attack(viewOf(thrower), viewOf(target), item);
}
