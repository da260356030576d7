import { GAME_ID } from '../../src/core/constants/GAME_ID.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import type { Player } from '../Players.ts';
import type { Results, Tower } from '../puzzleResults.ts';
import { propsOf } from '../rewards.ts';
import { MakeTenError } from '../tables/makeTenErrors.ts';
import { addItems } from './bagItems.ts';
import { eliminationTower } from './elimination.ts';
import { makeTenTower } from './makeTen.ts';

const towerOf = (game: number): Tower => (game === GAME_ID.mjxxl ? eliminationTower : makeTenTower);

/** The floors of everybody else in the tower: the other players of the hall, and bots. */
function rivalsIn(hall: HallServer, { feature, rivals }: Tower, player: Player) {
  const players = hall.players.ids.flatMap((uid) => {
    // Read directly, because `played` would create results for players who have never opened the game.
    const results = hall.players.find(uid)!.more[feature] as Results | undefined;
    return results && uid !== player.user_id ? [{ uid, floor: results.floor }] : [];
  });
  return [...rivals, ...players];
}

export const handlers: Handlers = {
  getTowerFloor: ({ hall, player, fields: { game_id } }) => {
    const tower = towerOf(game_id);
    const { floor: ownFloor } = tower.played(hall, player);
    const rivals = rivalsIn(hall, tower, player);
    const everybody = [...rivals, { uid: player.user_id, floor: ownFloor }];
    return {
      current_layers: ownFloor,
      rank: everybody.map(({ uid, floor }) => ({ uid, layers: floor })).sort((a, b) => b.layers - a.layers),
      current_layers_users: rivals.filter(({ floor }) => floor === ownFloor).map(({ uid }) => uid),
    };
  },

  // Reports a completed floor. Only the player's next floor gives a reward; repeating the request changes nothing.
  passTowerFloor: ({ hall, player, fields: { game_id, layer } }) => {
    const tower = towerOf(game_id);
    const { played, rewards } = tower;
    const progress = played(hall, player);
    if (layer > progress.floor || layer < 1) return refuse(MakeTenError.NOT_YOUR_FLOOR);

    if (layer === progress.floor) {
      const { rewardItem, rewardNum } = rewards[layer - 1] ?? rewards.at(-1)!;
      progress.floor++;
      addItems(hall, player, propsOf(rewardItem ?? [], rewardNum ?? []));
    }

    const passed = rivalsIn(hall, tower, player)
      .filter(({ floor }) => floor === layer)
      .map(({ uid }) => uid);

    return { transcend_user: passed, transcend_user_cnt: passed.length };
  },
};
