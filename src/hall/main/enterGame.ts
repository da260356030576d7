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

/**
 * Opens what a game's button in the hall leads to. `isGuiding` is true while a new player is choosing their first game.
 */
export function enterGame(nodeName: string, isGuiding: boolean): void {
  const entry = D.btnEntry[dovTools.getNumParms(nodeName)];
  if (!entry) return;

  const target = D.systemUI[entry.goto ?? 0];
  const openTarget = () => void dovTools.navTo_ByNodeName(nodeName);

  if (target?.uiName === BATTLE_LOBBY) {
    enterBattleRooms(openTarget);
    return;
  }

  // A new player enters a table directly, instead of choosing a room.
  const firstRoom = isGuiding ? findFirstRoom(target) : undefined;
  if (firstRoom) {
    void hub.deskManager.checkAndEnterGameByRoomId(firstRoom.roomid);
    return;
  }

  const { systemid: featureToUnlock, lastruleid: ruleIds } = entry;
  if (featureToUnlock) {
    checkAccountLevel(featureToUnlock, openTarget);
    return;
  }

  // Some buttons open the rule set that the player has used last.
  if (ruleIds?.length) {
    const lastRule = lastRuleOf(entry, hub.deskManager.last_roomid);
    if (lastRule) dovTools.navTo(lastRule.goto ?? 0);
    return;
  }

  openTarget();
}

/** Opens the lobby of the battle rooms. New players skip it and enter the first room that suits their balance. */
function enterBattleRooms(openLobby: () => void): void {
  const firstRoom = globalData.isFirstGuide ? hub.deskManager.getFastRoomInfo_bgbjg() : null;
  if (firstRoom) hub.deskManager.enter_bgbjgGame(firstRoom);
  else openLobby();
}

/**
 * Returns the room that a new player enters directly by choosing their first game: the last one that they may join.
 * Undefined if there is none, or if the game has several rule sets to choose from.
 */
function findFirstRoom(target: SystemUIRow | undefined): RoomRow | undefined {
  const ruleIds: number[] = (target?.args?.[0]?.rule_ids ?? []).filter(Boolean);
  if (ruleIds.length !== 1) return undefined;

  const [onlyRule] = ruleIds;
  const rooms = rowsOf(D.roomRule);
  return rooms.findLast(({ gameid, playId, roomid }) => {
    const belongsToRule = playId === onlyRule && gameid in GameScence;
    return belongsToRule && hub.deskManager.isCanJoinByRoomId(roomid);
  });
}
