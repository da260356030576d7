import { globalData } from '../../../core/state/GlobalData.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { UiGameMatching } from '../../../hall/rooms/matching/UiGameMatching.ts';
import { hub } from '../../../hub.ts';
import { showHead } from '../../../services/player/showPlayer.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { group, image, screen, text, title } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { numberedKids } from '../../../ui/kit/elements/rows.ts';
import { spinner } from '../../../ui/kit/elements/spinner.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uigameMatch_zzq: uigameMatch_zzq;
  }
}

const SEATS = 4;
const [HEAD_SIZE, HEAD_DISTANCE] = [96, 160];
const MAX_DOTS = 6;

const headSlot = (index: number) =>
  group(
    { at: [HEAD_DISTANCE * (index - (SEATS - 1) / 2), 0] },
    {
      place: darkPanel({ size: [HEAD_SIZE + 16, HEAD_SIZE + 16], radius: 22 }, {}),
      'busy@': spinner({ scale: 0.6 }),
      'headspr@Sprite': image(null, { size: [HEAD_SIZE, HEAD_SIZE], hidden: true }),
    },
  );

const layout = screen({
  'root@': darkPanel(
    { at: [0, 30], size: [760, 360] },
    {
      'lb_state@Label': title('', { at: [0, 134], fontSize: 34 }),
      'headRoot@': numberedKids(SEATS, headSlot, { at: [0, 30] }),
      // Empty, because the portraits already show who is still missing.
      'busy@': group({}, {}),
      'tick@': group({}, {}),
      'lb_time@Label': text('', { at: [0, -62], fontSize: 24, color: INK.cream }),
      'btn_cancel@': btn('返回', { color: 'paper', at: [0, -126], size: [180, 62] }),
    },
  ),
});

/** Searches for three opponents. Their portraits appear next to the player's own when they have been found. */
@window('ui_zzq://uigameMatch_zzq', layout)
export class uigameMatch_zzq extends UiGameMatching {
  private dots = 0;

  override reload(search: { uids: number[]; showType: number }): void {
    super.reload(search);
    for (const slot of this.slots) this.fillSlot(slot, null);
    this.showHeads(search.uids);

    // The text ends with a growing number of dots.
    this.dots = 0;
    const addDot = () => {
      this.dots = (this.dots % MAX_DOTS) + 1;
      this.lb_state.text = `寻找合适的对手中${'.'.repeat(this.dots)}`;
    };
    addDot();
    this.schedule(addDot, 0.2);
  }

  private get slots(): readonly Node[] {
    return fieldsOf(this.root, layout).headRoot.children;
  }

  /** Shows the portraits in seating order, starting with the player's own. */
  private showHeads(uids: readonly number[]): void {
    const isCurrent = this.trackOpening('heads');
    const loadAndShowHead = async (slot: Node, target_user_id: number) => {
      const { head } = await hub.userManager.getUserBaseInfo({ target_user_id });
      if (isCurrent()) this.fillSlot(slot, head);
    };

    for (const [index, uid] of uids.entries()) {
      const slot = this.slots[index];
      if (!slot) continue;

      const knownHead = globalData.deskPlayers.find((player) => player.uid === uid)?.head;
      if (knownHead) this.fillSlot(slot, knownHead);
      else void loadAndShowHead(slot, uid);
    }
  }

  /** Shows a portrait in a slot. Null means that this player is still being searched for. */
  private fillSlot(slot: Node, head: string | null): void {
    const { headspr: sprite, busy } = fieldsOf(slot, headSlot);
    sprite.node.active = head !== null;
    busy.active = head === null;
    if (head === null) return;

    void showHead(sprite, head);
    sprite.node.setScale(0.4);
    tween(sprite.node).to(0.25, { scale: 1 }, { ease: 'backOut' }).start();
  }

  override on_match_suss(): void {
    if (!this.node.active) return;

    this.unscheduleAll();
    super.on_match_suss();

    // Starts with the player and continues in the order of the list. The player's seat isn't known yet.
    const uids = globalData.deskPlayers.map(({ uid }) => uid);
    const ownIndex = uids.indexOf(globalData.myUid);
    const ownFirst = uids.map((_uid, step) => uids[(ownIndex + step) % uids.length]!);
    this.showHeads(ownFirst);
  }
}
