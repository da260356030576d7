import { beforeEach, expect, test, vi } from 'vitest';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { settingHelper } from '../../core/records/SettingHelper.ts';
import { app } from '../../engine/app.ts';
import { settle, useClock, VirtualClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { scheduler } from '../../engine/scheduler.ts';
import { speaker, useSpeaker } from '../../engine/sound/speaker.ts';
import { hub } from '../../hub.ts';
import { addAudio } from '../interface.ts';
import { AudioHelper } from './AudioHelper.ts';

let audio: AudioHelper;
let heard: string[];
/** Ends a load by the sound's name. */
let answer: Record<string, () => Promise<void>>;

beforeEach(() => {
  useClock(new VirtualClock());
  heard = [];
  answer = {};
  const silent = speaker;
  useSpeaker({
    ...silent,
    play: (file, { volume }) => {
      heard.push(file);
      return { volume, stop: () => heard.push(`${file} off`) };
    },
  });
  hub.assetHelper = {
    load_res: (address: string) =>
      new Promise((done) => {
        const name = address.split('//')[1]!;
        answer[name] = () => {
          done(name === 'none' ? null : { address, name, files: [name.replace('jijia_bgm', 'back')] });
          return settle();
        };
      }),
  } as never;
  vi.spyOn(log, 'write').mockImplementation(() => {});
  addAudio();
  scheduler.frame(0);
  audio = AudioHelper.Self!;
  return () => {
    app.persistent.removeChildren();
    settingHelper.game_music = settingHelper.game_sound = true;
    useSpeaker(silent);
    vi.restoreAllMocks();
  };
});

test.each<[string, () => Promise<void>, string[]]>([
  [
    'music that plays does not begin anew',
    async () => {
      audio.playBGM();
      await answer.back!();
      delete answer.back;
      audio.playBGM('back');
      expect(answer.back).toBeUndefined();
    },
    ['back'],
  ],
  [
    'one tune under two names plays on',
    async () => {
      audio.playBGM('jijia_bgm');
      await answer.jijia_bgm!();
      audio.playBGM('back');
      await answer.back!();
      audio.playBGM('c10_bgm');
      await answer.c10_bgm!();
    },
    ['back', 'back off', 'c10_bgm'],
  ],
  [
    'of two the one asked for last plays, not the one that comes last',
    async () => {
      audio.playBGM('back');
      audio.playBGM('c10_bgm');
      await answer.c10_bgm!();
      await answer.back!();
    },
    ['c10_bgm'],
  ],
  [
    'switched off while it loads it stays off; switched on it plays what was chosen',
    async () => {
      audio.playBGM('c10_bgm');
      settingHelper.game_music = false;
      await answer.c10_bgm!();
      expect(heard).toEqual([]);
      settingHelper.game_music = true;
      await answer.c10_bgm!();
      settingHelper.game_music = false;
    },
    ['c10_bgm', 'c10_bgm off'],
  ],
  [
    'after an advertisement it goes on',
    async () => {
      audio.playBGM();
      await answer.back!();
      audio.audioBGM.stop();
      eventMananger.sendEvent(EventName.on_update_bgmusic);
      await answer.back!();
    },
    ['back', 'back off', 'back'],
  ],
  [
    'a line takes the place of the one before; what is missing leaves it',
    async () => {
      for (const name of ['one', 'two', 'none']) {
        audio.playAssistantClip(`audio://${name}`);
        await answer[name]!();
      }
    },
    ['one', 'one off', 'two'],
  ],
  [
    'what was stopped, replaced or switched off while it loaded is not heard later',
    async () => {
      audio.playClip_Loop('audio://rain', true);
      audio.stopAudioOtherClip();
      audio.playAssistantClip('audio://old');
      audio.playAssistantClip('audio://new');
      await answer.new!();
      await answer.old!();
      await answer.rain!();
      audio.playClip_Loop('audio://wind', true);
      settingHelper.game_sound = false;
      await answer.wind!();
    },
    ['new'],
  ],
  [
    'with sound switched off nothing new is heard, and what speaks is heard out',
    async () => {
      audio.playAssistantClip('audio://one');
      await answer.one!();
      settingHelper.game_sound = false;
      audio.playAssistantClip('audio://two');
      audio.stopAssistantClip();
    },
    ['one'],
  ],
])('%s', async (_, run, expected) => {
  await run();
  expect(heard).toEqual(expected);
});
