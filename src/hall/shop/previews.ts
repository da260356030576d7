import { kOrnamentType } from '../../core/constants/dress.ts';
import type { ItemDressRow } from '../../core/state/dress.ts';
import { registerSounds } from '../../engine/sound/sounds.ts';
import { BACKS, type BackName } from '../../ui/kit/styles.ts';
import { sceneByDay } from './preview/previewDress.ts';

/**
 * Samples of the voices on sale. They are registered here because the shop may open before any table has loaded the
 * voice clips.
 */
registerSounds({
  'audio_xuezdd://standard': { say: '轮到我了，看好这一张！', file: 'ui-message' },
  'audio_xuezdd://dialect': { say: '莫慌莫慌，慢慢打嘛！', file: 'ui-message', pitch: 0.95 },
  'audio_xuezdd://sample': { say: '快点撒，紧到悬啥子呢！', file: 'ui-message', pitch: 1.25 },
  'audio_tofra://sample': { say: '小心点，我要推金啦！', file: 'ui-message', pitch: 1.25 },
});

/** Address of the skin's preview picture. A hall scene is shown by day. */
export const pictureOf = (dress: ItemDressRow): string =>
  dress.dressType === kOrnamentType.HALL_SCENE ? sceneByDay(dress) : (dress.dressPreview ?? '');

/** Whether there is a tile back with this name. */
export const isTileBack = (name = ''): name is BackName => name in BACKS;
