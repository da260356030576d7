import { D, rowsOf } from '../../core/config/D.ts';
import { GameScence } from '../../core/constants/GameScence.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import type { SystemUIRow } from '../../core/tools/navigation.ts';
import { hub } from '../../hub.ts';
import type { RoomRow } from '../../services/rooms/roomRows.ts';
import { checkAccountLevel } from './checkAccountLevel.ts';
import { lastRuleOf } from './gameEntries.ts';

/** The lobby of the battle rooms. */
const BATTLE_LOBBY = 'UiGoldMain_other';

/** Opens what a game's button leads to. `isGuiding` is true while a new player is choosing their first game. */
export function enterGame(nodeName: string, isGuiding: boolean): void {
  const row = D.btnEntry[dovTools.getNumParms(nodeName)];
  if (!row) return;
  const target = D.systemUI[row.goto ?? 0];
  const navigate = () => void dovTools.navTo_ByNodeName(nodeName);
  const room = isGuiding && findFirstRoom(target);
  if (target?.uiName === BATTLE_LOBBY) {
    const fastRoom = globalData.isFirstGuide && hub.deskManager.getFastRoomInfo_bgbjg();
    if (fastRoom) hub.deskManager.enter_bgbjgGame(fastRoom);
    else navigate();
  } else if (room) {
    void hub.deskManager.checkAndEnterGameByRoomId(room.roomid);
  } else if (row.systemid) {
    checkAccountLevel(row.systemid, navigate);
  } else if (row.lastruleid?.length) {
    const rule = lastRuleOf(row, hub.deskManager.last_roomid);
    if (rule) dovTools.navTo(rule.goto);
  } else {
    navigate();
  }
}

/** A new player's first choice leads straight to a table if the game has only one rule set. */
function findFirstRoom(target: SystemUIRow | undefined): RoomRow | undefined {
  const rules: number[] = (target?.args?.[0]?.rule_ids ?? []).filter(Boolean);
  if (rules.length !== 1) return undefined;
  const isOpen = ({ gameid, playId, roomid }: RoomRow) =>
    playId === rules[0] && gameid in GameScence && hub.deskManager.isCanJoinByRoomId(roomid);
  return (rowsOf(D.roomRule) as RoomRow[]).findLast(isOpen);
}
