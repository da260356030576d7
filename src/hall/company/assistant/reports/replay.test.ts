/*
 * Plays through the whole path with a running client: an assistant is sent out and watched until
 * her hand ends, then the hand is picked from the list, replayed and closed again. Each step needs
 * the one before, since the list has nothing to replay until a hand is finished.
 */
import { afterAll, expect, test } from 'vitest';
import { WholeClient } from '../../../../../testing/wholeClient.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { userHelper } from '../../../../core/records/UserHelper.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../../ui/forms/showForm.ts';
import { watchAssistant } from '../battle/watchAssistant.ts';
import { assistantService } from '../service/assistantService.ts';

const client = new WholeClient();
const { time } = client;
afterAll(() => client.stop());

test('a hand that the player has watched an assistant play is listed, and can be replayed from her seat', async () => {
  await client.start();
  // Marks the four stages of `GuideStage` as seen, so that no tutorial gets in the way.
  userHelper.assistant_guide_new = '{"0":1,"1":1,"2":1,"3":1}';
  void assistantService.setBattleStart({ assistant_id: 1, score: 5000, room_ids: [1012] });
  await time.pass(10_000);

  // Awaited only after `time.pass`, so that a reply which takes simulated time can arrive.
  const response = assistantService.getAssistantInfo({ a_type: 0, assistant_id: 1 });
  await time.pass(500);

  const record = (await response)!.assistant_arr[0]!;
  void watchAssistant(record);
  await client.until('the table', () => !hub.scenceManager.isInHall(), 60);
  await client.until('the end', () => hub.scenceManager.isInHall(), 900);
  await time.pass(3000);
  showForm('UiAssistantRecord', { assistant_id: 1 });
  await client.seen('UiAssistantRecord');
  await time.pass(1000);

  const form = hub.uiManager.get_loaded_ui('UiAssistantRecord')!;
  const replayButton = (cell: Node) => cell.find('bg@/btn_huifang@')!;
  const cells = form.scrollView.scrollView!.content!.children;
  // Headings use the same cell and so contain a replay button too, but within a card that is
  // switched off. `activeInTree` leaves those out, and the first button that remains is taken.
  const [button] = cells.filter((cell) => replayButton(cell).activeInTree).map(replayButton);

  button!.component(UIEventListener)!.click();
  await client.until('the replay', () => globalData.IsReplaying && globalData.deskPlayers.length === 4);
  // The player's own seat must hold the assistant's id, which shows that the hand is seen from her
  // side.
  await client.until('its seats', () => globalData.deskPlayers[globalData.mySite]?.uid === record.a_id);
  expect(hub.uiManager.get_loaded_ui('UiGameMain')!.lb_rule.text).toBe('大众麻将 中级场');

  eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  await client.seen('UiAssistantMain');
  // The list returns through the callback that `replay` has passed on.
  await client.seen('UiAssistantRecord');
  expect(client.problems).toEqual([]);
});
