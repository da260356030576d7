/*
 * Takes a whole client from the hall to a table and back, and compares the button texts recorded
 * before the table with those shown after it. The second reading happens while both data requests
 * are still pending, so it covers what the hall shows without fresh answers.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';

const NEW_YEAR_SIGN_IN = '1080';
const client = new WholeClient();

beforeAll(() => client.start());
afterAll(() => client.stop());

/** The visible texts on the button of the sign-in activity and on that of the first game. */
function shownTexts(): string[] {
  const { activeBtnArr, btns_right } = hub.uiManager.get_loaded_ui('UiHallMain')!;
  const buttons = [activeBtnArr.child(NEW_YEAR_SIGN_IN), btns_right.children[0]];
  // A missing button adds no labels, so the wait below can poll this while the hall is still
  // filling.
  const labels = buttons.flatMap((button) => button?.componentsBelow(Label) ?? []);
  return labels.filter(({ node }) => node.activeInTree).map(({ text }) => text);
}

test('after a table, the buttons in the hall look as before while their data loads', async () => {
  await client.until('the number of players', () => shownTexts().some((text) => text.endsWith('人')));
  const texts = shownTexts();
  expect(texts).toContain('新年签到');

  hub.deskManager.checkAndEnterGameByRoomId(1012);
  await client.until('the table', () => hub.scenceManager.isInGamesceen());
  // These promises never settle. They must be in place before `enter_hall`, or real answers could
  // fill in the texts before the comparison.
  vi.spyOn(hub.activityService, 'getActiveDetail').mockReturnValue(new Promise(() => {}));
  vi.spyOn(hub.deskService, 'getHallEntranceCount').mockReturnValue(new Promise(() => {}));
  client.desk?.stop();
  void hub.scenceManager.enter_hall();
  await client.seen('UiHallMain');
  expect(shownTexts()).toEqual(texts);
});
