/*
 * Runs the settings window against a fake hall and a virtual clock, so that a failed request and
 * its repetition can be played through without real waiting.
 */
import { expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { setSession } from '../../demo/setSession.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { createPlayerServices } from '../../services/player/player.ts';
import '../../ui/common/forms.ts';
import { createUiServices } from '../../ui/uiServices.ts';
import '../forms.ts';

test('the list of voices is loaded again after a reconnect if it failed to load', async () => {
  const time = setClock(new VirtualClock());
  const hall = new FakeHall({});
  Object.assign(hub, createUiServices(), createPlayerServices());
  setSession({ getMjconfig: () => undefined });

  const form = (await hub.uiManager.getUiFrmPromise('UiGameSetting'))!;
  form.show();
  // The voice page must be the open one, because `AudioSettingPage.renew` does nothing while its
  // node is inactive.
  form.togGroup.toggles[2]!.isChecked = true;
  await time.pass(100);

  const countVoices = () =>
    form.content.children[2]!.find('voices@ScrollView/view/content/audio_content@')!.children.length;
  const countBefore = countVoices();
  // Set only after the first count, so the list goes from 0 voices to 1.
  hall.replies.getVoices = { ret: 1 };
  form.renew();
  await time.pass(100);
  expect([countBefore, countVoices()]).toEqual([0, 1]);
});
