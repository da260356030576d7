import { beforeEach, expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { expected } from '../../engine/assets/expected.ts';
import { hub } from '../../hub.ts';
import { UserManager } from '../../services/player/UserManager.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { loadWins } from '../client/loadAhead.ts';
import { glowNameOf } from '../desk/DiscardGlow.ts';
import { callFigureOf, winEffectOf } from './dressedCalls.ts';

beforeEach(() => {
  new FakeHall();
  hub.userManager = new UserManager();
  D.itemDress = {
    1: { dressPrefab: 'ParticleEffect1_fire' },
    2: { dressPrefab: 'chipengganghu_petal' },
    3: { dressPrefab: 'eff_dachuguang_600002' },
  };
  Object.assign(globalData, { bfID: 0, mySite: 0, pNumMax: 4, deskPlayers: [{ uid: 7, site: 1 }] });
  Object.assign(hub.userManager.getLocalUserData(7), { eff_hupai: 1, eff_gocard: 2, eff_chupai: 3 });
});

test('what a dressed win shows is fetched when its player sits down', () => {
  const asked: string[] = [];
  const stop = expected.on((what) => void ('address' in what && asked.push(what.address)));
  loadWins();
  stop();
  expect(asked).toContain('art://element-fire');
});

const seen = (view: number) => [
  winEffectOf(view)?.sound,
  callFigureOf(view, 'peng')?.name,
  callFigureOf(view, 'ting')?.name,
  glowNameOf(view === 1 ? 7 : -1),
];
const common = [AudioName.audio_shandian, undefined, undefined, 'eff_dachuguang'];

test('each player wins, calls and discards in his own way, and friends all in the common one', () => {
  expect(seen(1)).toEqual([AudioName.eff_fire_hupai, 'chipengganghu_petal', undefined, 'eff_dachuguang_600002']);
  expect(seen(0)).toEqual(common);
  globalData.bfID = 5;
  expect(seen(1)).toEqual(common);
});
