/*
 * Tests which effects are shown for a player who has equipped some, compared with a seat where
 * nobody has. The setup seats player 7 at site 1, which is view 1 for a viewer at site 0, and view
 * 0 has no player. Each test then follows the equipped item ids through `itemDress` to the loaded
 * assets, the names of the effects, or the sounds and animations played.
 */
import { beforeEach, expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { setSession } from '../../demo/setSession.ts';
import { Skeleton } from '../../engine/animation/Skeleton.ts';
import { preloadRequested } from '../../engine/assets/preloading.ts';
import { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { UserManager } from '../../services/player/UserManager.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { preloadWinEffects } from '../client/loadAhead.ts';
import { glowNameOf } from '../desk/DiscardGlow.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { announceOper } from '../screens/announceOper.ts';
import { callFigureOf, winEffectOf } from './dressedCalls.ts';

beforeEach(() => {
  new FakeHall();
  hub.userManager = new UserManager();
  D.itemDress = {
    1: { dressPrefab: 'ParticleEffect1_fire' },
    2: { dressPrefab: 'chipengganghu_petal' },
    3: { dressPrefab: 'eff_dachuguang_600002' },
  };

  setSession({
    ...{ bfID: 0, mySite: 0, pNumMax: 4, deskPlayers: [{ uid: 7, site: 1 }] },
    getMjconfig: () => undefined,
  });
  // The values are keys of the `itemDress` rows above: 1 for wins, 2 for announcements and 3 for
  // discards.
  Object.assign(hub.userManager.getLocalUserData(7), { eff_hupai: 1, eff_gocard: 2, eff_chupai: 3 });
});

test('the effect that a player has equipped for wins is loaded when they sit down', () => {
  const requested: string[] = [];
  // The listener has to be in place before preloading starts, or the requests would be missed.
  // Assets without an address are skipped.
  const stop = preloadRequested.on((asset) => void ('address' in asset && requested.push(asset.address)));
  preloadWinEffects();
  stop();
  expect(requested).toContain('art://element-fire');
});

/**
 * `buhua` is not among the signs of the announcement figures, so its entry is undefined even for a
 * player who has equipped one.
 */
const skinsOf = (view: number) => [
  winEffectOf(view)?.sound,
  callFigureOf(view, 'peng')?.name,
  callFigureOf(view, 'kaigang')?.name,
  callFigureOf(view, 'buhua')?.name,
  glowNameOf(view === 1 ? 7 : -1),
];
const standardSkins = [AudioName.audio_shandian, undefined, undefined, undefined, 'eff_dachuguang'];

test('wins, announcements and discards are shown with the effects that each player has equipped; in friend rooms, only announcements are', () => {
  const calls = 'chipengganghu_petal';
  expect(skinsOf(1)).toEqual([AudioName.eff_fire_hupai, calls, calls, undefined, 'eff_dachuguang_600002']);
  expect(skinsOf(0)).toEqual(standardSkins);
  // A `bfID` of 5 makes this a friend room. `winEffectOf` then ignores the equipped effect, while
  // `callFigureOf` doesn't look at the kind of room.
  setSession({ bfID: 5 });
  expect(skinsOf(1)).toEqual([AudioName.audio_shandian, calls, calls, undefined, 'eff_dachuguang']);
});

test('a self-drawn win is shown with the effects that the player has equipped', async () => {
  const played: string[] = [];
  // Clips and standard signs are recorded in the same list, so the assertions also check their
  // order.
  hub.AudioHelper = { Self: { playClip: (name: string) => void played.push(name) } } as never;

  const place = new Node('place');
  const main = {
    announcementNodeOf: () => place,
    show_sign: (_: number, name: string) => played.push(name),
    wait: () => {},
  };

  await announceOper(main as never, 1, Opt_Enum_MJ.OPT_HU, 'zimo');
  // `splice(0)` returns the recorded names and empties the list, so that the last assertion sees
  // only the second announcement.
  expect([played.splice(0), place.child('sign')?.component(Skeleton)?.animation]).toEqual([
    [AudioName.eff_fire_hupai, AudioName.oper_effect],
    'zimo',
  ]);

  // Nothing is equipped at view 0, so the move is announced through `show_sign` instead of an
  // animated figure.
  await announceOper(main as never, 0, Opt_Enum_MJ.OPT_HU, 'zimo');
  expect(played).toEqual([AudioName.audio_shandian, 'zimo']);
});
