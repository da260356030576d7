import { ManagerHelper } from '../../../../core/cache/ManagerHelper.ts';
import { D, rowsOf } from '../../../../core/config/D.ts';
import { onOffManager } from '../../../../core/config/OnOffManager.ts';
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventAssistant, EventName } from '../../../../core/events/EventName.ts';
import { userHelper } from '../../../../core/records/UserHelper.ts';
import type { HallReply } from '../../../../core/wire/hallMessages.ts';
import { Push } from '../../../../core/wire/pushes.ts';
import { countOf } from '../../../../services/player/me.ts';
import { readJsonText } from '../../../../services/shared/jsonText.ts';
import { dueStage, type GuideProgress } from '../rules/dueStage.ts';
import type { LoveItemRow } from '../rules/rows.ts';
import { assistantService } from './assistantService.ts';

declare module '../../../../hub.ts' {
  interface Hub {
    assistantManager: AssistantManager;
  }
}

/** Counts that the server pushes, and which of them are reports. */
const REPORTS = 4101;

/** What the hall and the tables want to know of the player's assistants. */
export class AssistantManager extends ManagerHelper {
  /** Somebody who was sent out has come back. */
  canGetResult = false;

  get isOpen(): boolean {
    return onOffManager.getOnff('hall_assistant');
  }

  /** The player has left the table at which he watched. */
  async liveWatchAssistant(room: number): Promise<void> {
    await assistantService.liveWatchAssistant(room);
  }

  getLoveItem(type: number): LoveItemRow[] {
    return rowsOf(D.LoveItem).filter((row) => row.type === type);
  }

  checkEnough(item: number, amount: number): boolean {
    return countOf(item) >= amount;
  }

  // ---- the lessons, which are kept on this device

  getGuideStage(reply: HallReply<141001>): number {
    return dueStage(reply, this.progress);
  }

  setGuideComplete(stage: number): void {
    userHelper.assistant_guide_new = JSON.stringify({ ...this.progress, [stage]: 1 });
  }

  private get progress(): GuideProgress {
    return readJsonText<GuideProgress>(userHelper.assistant_guide_new) ?? {};
  }

  // ---- what the hall tells

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: { module_id: number; data: string }): void {
    if (id !== Push.RED_POINTS || message.module_id !== REPORTS) return;
    this.canGetResult = readJsonText(message.data)?.dispatch_num > 0;
    eventMananger.sendEvent(EventAssistant.on_GetResult, this.canGetResult);
  }

  override on_account_change(): void {
    super.on_account_change();
    this.canGetResult = false;
  }
}
