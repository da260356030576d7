import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import type { BtnEntryRow } from '../../core/tools/navigation.ts';
import type { Node } from '../../engine/Node.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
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
    if (!label || !rules.length) return;
    const ask = async () => {
      if (!globalData.loginState) return;
      const rooms = rules.flatMap((rule) => D.gameRule[rule]?.roomid ?? []);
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
  const navigate = () => void dovTools.navTo_ByNodeName(nodeName);
  if (D.systemUI[row.goto ?? 0]?.uiName === SECOND_LOBBY) {
    navigate();
  } else if (row.systemid) {
    hall.ifUnlocked(row.systemid, navigate);
  } else if (row.lastruleid?.length) {
    const rule = lastRuleOf(row, hub.deskManager.last_roomid);
    if (rule) dovTools.navTo(rule.goto);
  } else {
    navigate();
  }
}
