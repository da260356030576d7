import { onOffManager } from '../../../core/config/OnOffManager.ts';
import { OnOffType } from '../../../core/config/OnOffType.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { canShare, shareFor } from '../../../core/tools/shareFor.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';

/** Kinds of shares, as numbered by the server: a won game, the game itself, and a floor of the tower. */
export const SHARE = { result: 21, game: 22, floor: 24 } as const;

/** Sets up a share button, and hides it if sharing isn't available. */
export function offerToShare(button: Node, owner: { isValid: boolean }, type: number): void {
  button.active = onOffManager.getOnff(OnOffType.hall_share) && canShare({ type });
  UIEventListener.Get(button).Click(() =>
    shareFor(owner, { type }, () => {
      hub.GC10ttlService.req_share_result(type);
      hub.UiToast.showToast('分享成功');
      eventMananger.sendEvent(EventName.on_share_success);
    }),
  );
}
