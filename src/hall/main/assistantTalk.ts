import { AssistantUIType } from '../../core/constants/AssistantUIType.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventAssistant } from '../../core/events/EventName.ts';
import { userHelper } from '../../core/records/UserHelper.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { me } from '../../services/player/me.ts';
import { showForm } from '../../ui/forms/showForm.ts';

const ORANGE = '#ff6600';
const RESULTS = '助理派遣结束了\n快去查看吧！';
const INVITATION = '点我派遣\n可获得大量金币~';

/** Empty text ends the talk; without seconds it lasts for 5, with 0 until something else is said. */
const say = (text: string, color?: string, seconds?: number) =>
  eventMananger.sendEvent(EventAssistant.on_SpecialTalk, AssistantUIType.Hall, text, color, seconds);

/** Speaks of results that wait, or says something else. */
function talk(otherwise: string): void {
  if (!hub.assistantManager.isOpen) return;
  if (hub.assistantManager.canGetResult) say(RESULTS, ORANGE, 0);
  else say(otherwise);
}

/** Calls the player to the assistant: for results that wait, or to send her out. */
export const callPlayer = (): void => talk(INVITATION);

/** Speaks of results while there are any. */
export const tellResults = (): void => talk('');

/** Has the player's assistant stand in the hall. */
export function showAssistant(): void {
  if (!hub.assistantManager.isOpen) return;
  eventMananger.sendEvent(EventAssistant.on_Set, me().assistant_id, AssistantUIType.Hall);
}

/** Once a day, until she was tapped. */
export function isAssistantHinted(): boolean {
  return hub.assistantManager.isOpen && globalData.isFirstLogin_day && userHelper.checkCanShowAssistantTips();
}

export function openAssistant(): void {
  if (!hub.assistantManager.isOpen) return;
  userHelper.lasttime_assistant_tips = globalData.getServerTime();
  void showForm('UiAssistantMain');
}
