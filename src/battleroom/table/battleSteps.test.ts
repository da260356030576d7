import { expect, test } from 'vitest';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { battleSteps } from './battleSteps.ts';

test("the player sits there with his name and face of the hall, the others with the battle rooms'", () => {
  const user = { name: '小明', head: 'own.png' };
  Object.assign(hub, { uiManager: { getUiFrm: () => {} }, userManager: { getLocalUserData: () => user } });
  const players = [7, 8].map((uid) => ({ uid, nick: `玩家${uid}`, head: `${uid}.jpg`, gold: 100 }));
  battleSteps[104]!.play!({}, { players, own: 1 });
  expect(globalData.deskPlayers.map(({ nick, head }) => `${nick} ${head}`)).toEqual(['玩家7 7.jpg', '小明 own.png']);
});
