import { AssistantUIType } from '../../core/constants/AssistantUIType.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventAssistant } from '../../core/events/EventName.ts';
import { userHelper } from '../../core/records/UserHelper.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { me } from '../../services/player/me.ts';
import { showForm } from '../../ui/forms/showForm.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    /** `seconds` is how long the assistant's text is shown. */
    on_SpecialTalk: [place: AssistantUIType, text: string, color?: string, seconds?: number];
  }
}

const ORANGE = '#ff6600';
const RESULTS = '助理派遣结束了\n快去查看吧！';
/** Duration of a text that stays until the next one. */
const UNTIL_NEXT_TEXT = 0;
const INVITATION = '点我派遣\n可获得大量金币~';

/** Makes the assistant in the hall say a text, for 5 seconds by default. An empty text ends the speech. */
const showSpeech = (text: string, color?: string, seconds?: number) =>
  eventMananger.sendEvent(EventAssistant.on_SpecialTalk, AssistantUIType.Hall, text, color, seconds);

/**
 * Makes the assistant in the hall announce that an assistant has returned from playing. If none has, she says
 * `fallbackText`.
 */
function announceResults(fallbackText: string): void {
  if (!hub.assistantManager.isOpen) return;
  if (hub.assistantManager.canGetResult) showSpeech(RESULTS, ORANGE, UNTIL_NEXT_TEXT);
  else showSpeech(fallbackText);
}

/**
 * Makes the assistant in the hall announce that an assistant has returned from playing. If none has, she invites the
 * player to send one out.
 */
export const announceResultsOrInvite = (): void => announceResults(INVITATION);

/**
 * Makes the assistant in the hall announce that an assistant has returned from playing. If none has, she stops
 * speaking.
 */
export const announceResultsOrStop = (): void => announceResults('');

/** Shows the player's assistant in the hall. */
export function showAssistant(): void {
  if (!hub.assistantManager.isOpen) return;
  eventMananger.sendEvent(EventAssistant.on_Set, me().assistant_id, AssistantUIType.Hall);
}

/** Whether the hint about the assistant is shown: after the first login of a day, until the player has tapped her. */
export function isAssistantHinted(): boolean {
  return hub.assistantManager.isOpen && globalData.isFirstLogin_day && userHelper.checkCanShowAssistantTips();
}

export function openAssistant(): void {
  if (!hub.assistantManager.isOpen) return;
  userHelper.lasttime_assistant_tips = globalData.getServerTime();
  showForm('UiAssistantMain');
}
