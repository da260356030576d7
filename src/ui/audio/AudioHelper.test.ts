/*
 * Checks which sounds are heard, and in what order, when loads overlap with new requests, stops
 * and changed settings. The real component runs between two fakes: a loader that holds each sound
 * until the test calls `finishLoad` with its name, and a speaker that writes starts and stops to
 * `played`. A test can thus let sounds arrive in any order, and is judged by the whole list at the
 * end.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { settingHelper } from '../../core/records/SettingHelper.ts';
import { app } from '../../engine/app.ts';
import { flushPromises, setClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { scheduler } from '../../engine/scheduler.ts';
import { setSpeaker, speaker } from '../../engine/sound/speaker.ts';
import { hub } from '../../hub.ts';
import { addAudio } from '../uiServices.ts';
import { AudioHelper } from './AudioHelper.ts';

let audio: AudioHelper;
let played: string[];
/** Functions that complete the load of a sound, by the sound's name. */
let finishLoad: Record<string, () => Promise<void>>;

beforeEach(() => {
  setClock(new VirtualClock());
  played = [];
  finishLoad = {};

  const originalSpeaker = speaker;
  setSpeaker({
    ...originalSpeaker,
    // Stopping adds an entry such as 'back off', so the list shows interruptions as well as
    // starts.
    play: (file, { volume }) => {
      played.push(file);
      return { volume, stop: () => played.push(`${file} off`) };
    },
  });

  hub.assetHelper = {
    load_res: (address: string) =>
      new Promise((done) => {
        const name = address.split('//')[1]!;
        finishLoad[name] = () => {
          // 'none' acts as a sound that can't be loaded. 'jijia_bgm' gets the file of 'back',
          // which makes them two names for one tune.
          done(name === 'none' ? null : { address, name, files: [name.replace('jijia_bgm', 'back')] });
          // Lets the code that waits for the sound run before the test goes on.
          return flushPromises();
        };
      }),
  } as never;

  vi.spyOn(log, 'write').mockImplementation(() => {});
  addAudio();
  // The component sets `Self` in `start`, so a frame has to pass before it can be read.
  scheduler.frame(0);
  audio = AudioHelper.Self!;

  return () => {
    app.persistent.removeChildren();
    // The settings outlive a test, and some tests switch them off.
    settingHelper.game_music = settingHelper.game_sound = true;
    setSpeaker(originalSpeaker);
    vi.restoreAllMocks();
  };
});

test.each<[string, () => Promise<void>, string[]]>([
  [
    'music that is already playing doesn’t start again',
    async () => {
      audio.playBGM();
      await finishLoad.back!();
      // Without this, the entry of the first load would remain, and the check below couldn't show
      // that no second load began.
      delete finishLoad.back;
      audio.playBGM('back');
      expect(finishLoad.back).toBeUndefined();
    },
    ['back'],
  ],
  [
    'a tune with two names keeps playing when it is requested by the other name',
    async () => {
      audio.playBGM('jijia_bgm');
      await finishLoad.jijia_bgm!();
      // The name differs from that of the current clip, so the sound is loaded; only then do the
      // equal files show that it is the same tune.
      audio.playBGM('back');
      await finishLoad.back!();
      audio.playBGM('c10_bgm');
      await finishLoad.c10_bgm!();
    },
    ['back', 'back off', 'c10_bgm'],
  ],
  [
    'of two tunes, the one requested last plays, not the one that loads last',
    async () => {
      audio.playBGM('back');
      audio.playBGM('c10_bgm');
      await finishLoad.c10_bgm!();
      await finishLoad.back!();
    },
    ['c10_bgm'],
  ],
  [
    'music switched off while it loads stays off, and plays the chosen tune when switched on',
    async () => {
      audio.playBGM('c10_bgm');
      settingHelper.game_music = false;
      await finishLoad.c10_bgm!();
      expect(played).toEqual([]);
      // The change of the setting calls `playBGM` without a name, which loads the tune chosen last
      // again. That is why the load has to be finished twice.
      settingHelper.game_music = true;
      await finishLoad.c10_bgm!();
      settingHelper.game_music = false;
    },
    ['c10_bgm', 'c10_bgm off'],
  ],
  [
    'music continues after an advertisement',
    async () => {
      audio.playBGM();
      await finishLoad.back!();
      // The source keeps its clip when stopped, so the name still matches; the music restarts
      // because the source is no longer playing.
      audio.audioBGM.stop();
      eventMananger.sendEvent(EventName.on_update_bgmusic);
      await finishLoad.back!();
    },
    ['back', 'back off', 'back'],
  ],
  [
    'an assistant’s line replaces the previous one, but a missing clip doesn’t',
    async () => {
      for (const name of ['one', 'two', 'none']) {
        audio.playAssistantClip(`audio://${name}`);
        await finishLoad[name]!();
      }
    },
    ['one', 'one off', 'two'],
  ],
  [
    'a clip that was stopped, replaced or switched off while it loaded isn’t played later',
    async () => {
      audio.playClip_Loop('audio://rain', true);
      // Nothing is playing yet, but the stop makes the pending load outdated, so 'rain' stays
      // silent when it arrives.
      audio.stopAudioOtherClip();
      audio.playAssistantClip('audio://old');
      audio.playAssistantClip('audio://new');
      await finishLoad.new!();
      await finishLoad.old!();
      await finishLoad.rain!();
      audio.playClip_Loop('audio://wind', true);
      settingHelper.game_sound = false;
      await finishLoad.wind!();
    },
    ['new'],
  ],
  [
    'with sound switched off, no new clip plays, but a line being spoken is finished',
    async () => {
      audio.playAssistantClip('audio://one');
      await finishLoad.one!();
      settingHelper.game_sound = false;
      // Returns before loading anything. The stop below is ignored too while sounds are off, so
      // there is no 'one off'.
      audio.playAssistantClip('audio://two');
      audio.stopAssistantClip();
    },
    ['one'],
  ],
])('%s', async (_, run, expected) => {
  await run();
  expect(played).toEqual(expected);
});
