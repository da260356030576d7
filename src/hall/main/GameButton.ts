import { D, rowsOf } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { GameScence } from '../../core/constants/GameScence.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import type { BtnEntryRow, SystemUIRow } from '../../core/tools/navigation.ts';
import type { Node } from '../../engine/Node.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import type { RoomRow } from '../../services/rooms/roomRows.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { countedRules, lastRuleOf } from './gameEntries.ts';
import type { UiHallMain } from './UiHallMain.ts';

const COUNT_PLAYERS = 113007;
const SECOND_LOBBY = 'UiGoldMain_other';

/** One of the hall's games: its picture, its flag, how many play, and whether it is open yet. */
export class GameButton {
  private readonly row: BtnEntryRow | undefined;

  constructor(
    private readonly node: Node,
    hall: UiHallMain,
  ) {
    this.row = D.btnEntry[dovTools.getNumParms(node.name)];
    const button = node.component(Button);
    if (button) button.interactable = !!this.row;
    if (!this.row) return;
    void dovTools.initBtnRemoteIcon(node);
    UIEventListener.Get(node).Click(() => hall.enterGame(node));
    this.showFlag(this.row.tipsname ?? '');
    this.countPlayers(countedRules(this.row, hub.deskManager.last_roomid));
  }

  /** The picture of the rule it goes on with. */
  showLastRule(): void {
    const rule = lastRuleOf(this.row, hub.deskManager.last_roomid);
    const picture = this.node.child('bg')?.component(Sprite);
    if (!rule?.bigIcon || !picture) return;
    void hub.remoteAssetsHelper.load_res(rule.bigIcon, '.png').then((loaded) => {
      if (loaded && picture.isValid) picture.picture = loaded;
    });
  }

  /** Grey while the account's level has not opened it; says so once when it just has. */
  showLock(fresh: readonly number[]): void {
    const gate = this.row?.systemid;
    if (!gate) return;
    const picture = this.node.child('bg')?.component(Sprite);
    if (picture) picture.grey = !onOffManager.checkFunctionOpen(gate);
    const tips = this.node.child('tips');
    if (tips) tips.active = fresh.includes(gate) && !onOffManager.getRecord(gate);
  }

  private showFlag(words: string): void {
    const flag = this.node.child('newNode');
    const label = flag?.child('Label')?.component(Label);
    if (!flag || !label) return;
    flag.active = !!words;
    label.text = words;
    sizeOf(flag).width = sizeOf(label.node).width + 26;
  }

  private countPlayers(rules: number[]): void {
    const label = this.node.find('playerCountBg/playerCount')?.component(Label);
    const rooms = rules.flatMap((rule) => D.gameRule[rule]?.roomid ?? []);
    if (!label || !rooms.length) return;
    const ask = async () => {
      if (!globalData.loginState) return;
      const reply = await request(COUNT_PLAYERS, { room_list: rooms });
      if (reply?.ret !== 1 || !label.isValid) return;
      const count = (reply.player_count as number[]).reduce((sum, players) => sum + players, 0);
      label.text = `${dovTools.format(count)}人`;
      label.node.parent!.active = true;
    };
    label.schedule(() => void ask(), 8, Number.POSITIVE_INFINITY, 1);
  }
}

/** Where a tap on a game leads. */
export function enterGame(nodeName: string, hall: UiHallMain): void {
  const row = D.btnEntry[dovTools.getNumParms(nodeName)];
  if (!row) return;
  const target = D.systemUI[row.goto ?? 0];
  const navigate = () => void dovTools.navTo_ByNodeName(nodeName);
  const room = hall.isGuiding ? roomToBeginWith(target) : undefined;
  if (target?.uiName === SECOND_LOBBY) {
    const known = globalData.isFirstGuide && hub.deskManager.getFastRoomInfo_bgbjg();
    if (known) hub.deskManager.enter_bgbjgGame(known);
    else navigate();
  } else if (room) {
    void hub.deskManager.checkAndEnterGameByRoomId(room.roomid);
  } else if (row.systemid) {
    hall.ifUnlocked(row.systemid, navigate);
  } else if (row.lastruleid?.length) {
    const rule = lastRuleOf(row, hub.deskManager.last_roomid);
    if (rule) dovTools.navTo(rule.goto);
  } else {
    navigate();
  }
}

/** A new player's first choice leads straight to a table, where the game has one rule. */
function roomToBeginWith(target: SystemUIRow | undefined) {
  const rules: number[] = (target?.args?.[0]?.rule_ids ?? []).filter(Boolean);
  if (rules.length !== 1) return undefined;
  const isOpen = ({ gameid, playId, roomid }: RoomRow) =>
    playId === rules[0] && gameid in GameScence && hub.deskManager.isCanJoinByRoomId(roomid);
  return (rowsOf(D.roomRule) as RoomRow[]).filter(isOpen).at(-1);
}
