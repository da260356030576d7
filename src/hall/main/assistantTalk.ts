import { AssistantUIType } from '../../core/constants/AssistantUIType.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventAssistant } from '../../core/events/EventName.ts';
import { hub } from '../../hub.ts';

const ORANGE = '#ff6600';
const RESULTS = '助理派遣结束了\n快去查看吧！';
const INVITATION = '点我派遣\n可获得大量金币~';

/** Empty text ends the talk; without seconds it lasts for 5, with 0 until something else is said. */
const say = (text: string, color?: string, seconds?: number) =>
  eventMananger.sendEvent(EventAssistant.on_SpecialTalk, AssistantUIType.Hall, text, color, seconds);

/** Calls the player to the assistant: for results that wait, or to send her out. */
export function callPlayer(): void {
  if (!hub.assistantManager.isOpen) return;
  if (hub.assistantManager.canGetResult) say(RESULTS, ORANGE, 0);
  else say(INVITATION);
}

/** Speaks of results while there are any. */
export function tellResults(): void {
  if (!hub.assistantManager.isOpen) return;
  if (hub.assistantManager.canGetResult) say(RESULTS, ORANGE, 0);
  else say('');
}
