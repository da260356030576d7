import { AppConfig } from '../../core/config/AppConfig.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Hall, type RequestFields } from '../../core/wire/hallMessages.ts';
import type { Prop } from '../../core/wire/Prop.ts';
import { request } from '../../net/request.ts';
import { maipai_action_type as Action, BUY_TILES_GAME_ID } from './actions.ts';

/** Response data of each action. */
interface ActionData {
  [Action.start]: { ting_count?: number; win_count?: number; ting_id?: number };
  [Action.maipai]: { buy_count?: number; gang_num?: number; is_hu?: number; score?: number };
  [Action.hupai]: Prop[];
  [Action.get_gamedata]: { data?: string };
  [Action.reward_pool]: { reward_pool?: number };
  [Action.tingpai]: object;
  [Action.save_gamedata]: object;
  [Action.exit]: object;
}

type Fields = Pick<RequestFields<'reportActivityAction'>, 'is_gang' | 'score_list' | 'score' | 'data'>;
type Reply<Id extends keyof ActionData> = { ret: number; err_id?: number; act_data?: ActionData[Id] };

/** Actions that charge the player or pay a reward. */
const PAID_ACTIONS: readonly number[] = [Action.start, Action.maipai, Action.hupai];

/**
 * Sends an action to the server. If the player isn't in one of this game's rooms, for example right after a login, the
 * ids of activity and room are 0. The server then uses the saved game, if there is one.
 */
export function sendAction<Id extends keyof ActionData>(
  action_type: Id,
  fields: Fields = {},
): Promise<Reply<Id> | null> {
  const room = globalData.entergame;
  const isInRoom = room?.game_id === BUY_TILES_GAME_ID;
  const { act_id = 0, room_id = 0 } = isInRoom ? room : {};

  const action = { act_id, room_id, apk_id: AppConfig.ApkID, action_type, ...fields };
  const spends = PAID_ACTIONS.includes(action_type);
  return request(Hall.reportActivityAction, action, { spends }) as Promise<Reply<Id> | null>;
}
