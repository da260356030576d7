import { ManagerHelper } from '../../../../core/cache/ManagerHelper.ts';
import { D, rowsOf } from '../../../../core/config/D.ts';
import { onOffManager } from '../../../../core/config/OnOffManager.ts';
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventAssistant, EventName } from '../../../../core/events/EventName.ts';
import { userHelper } from '../../../../core/records/UserHelper.ts';
import { Hall, type HallReply } from '../../../../core/wire/hallMessages.ts';
import { isPush } from '../../../../core/wire/pushes.ts';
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

declare module '../../../../core/events/Events.ts' {
  interface Events {
    on_GetResult: [canGetResult: boolean];
  }
}

/** The `module_id` of red dot messages that count the reports of assistants who have returned. */
const REPORTS_MODULE = 4101;

/** Information about the player's assistants for the hall, the tables and the assistants' windows. */
export class AssistantManager extends ManagerHelper {
  /** Whether an assistant has returned from playing and the report on her games is waiting. */
  canGetResult = false;

  get isOpen(): boolean {
    return onOffManager.getOnff('hall_assistant');
  }

  /** Reports that the player has left the table where they were watching an assistant. */
  async liveWatchAssistant(room: number): Promise<void> {
    await assistantService.liveWatchAssistant(room);
  }

  getLoveItem(type: number): LoveItemRow[] {
    return rowsOf(D.LoveItem).filter((row) => row.type === type);
  }

  checkEnough(item: number, amount: number): boolean {
    return countOf(item) >= amount;
  }

  // ---- tutorials, whose progress is stored on this device

  getGuideStage(reply: HallReply<'getAssistants'>): number {
    return dueStage(reply, this.progress);
  }

  setGuideComplete(stage: number): void {
    userHelper.assistant_guide_new = JSON.stringify({ ...this.progress, [stage]: 1 });
  }

  private get progress(): GuideProgress {
    return readJsonText<GuideProgress>(userHelper.assistant_guide_new) ?? {};
  }

  // ---- messages from the server

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: unknown): void {
    if (!isPush(Hall.redDotsChanged, id, message) || message.module_id !== REPORTS_MODULE) return;
    this.canGetResult = readJsonText(message.data)?.dispatch_num > 0;
    eventMananger.sendEvent(EventAssistant.on_GetResult, this.canGetResult);
  }

  override on_account_change(): void {
    super.on_account_change();
    this.canGetResult = false;
  }
}
