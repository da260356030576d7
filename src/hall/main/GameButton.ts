import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import type { BtnEntryRow } from '../../core/tools/navigation.ts';
import { Skeleton } from '../../engine/animation/Skeleton.ts';
import type { Node } from '../../engine/Node.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { RichText } from '../../engine/widgets/RichText.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { countedRules, lastRuleOf } from './gameEntries.ts';

/** Seconds between two counts, and for which a tip stands. */
const COUNT = 8;
const TIP = 5;

/** One of the hall's games: its picture, its flag, how many play, and whether it is open yet. */
export class GameButton {
  private readonly row: BtnEntryRow | undefined;
  private readonly button: Button;
  /** Its own picture, while it loads. */
  private readonly icon?: Promise<void>;

  constructor(
    private readonly node: Node,
    choose: (name: string) => void,
  ) {
    this.row = D.btnEntry[dovTools.getNumParms(node.name)];
    this.button = node.need(Button);
    this.button.interactable = !!this.row;
    if (!this.row) return;
    this.icon = dovTools.initBtnRemoteIcon(node);
    UIEventListener.Get(node).Click(() => choose(node.name));
    this.showFlag(this.row.tipsname ?? '');
    this.countPlayers(1);
  }

  /** The picture and the effect of the rule it goes on with. */
  showLastRule(): void {
    const rule = lastRuleOf(this.row, hub.deskManager.last_roomid);
    if (!rule) return;
    if (rule.bigIcon) void this.showPicture(rule.bigIcon);
    void this.playEffect(rule);
  }

  /** Grey while the account's level has not opened it; tells of it for a while when it just has. */
  showLock(fresh: readonly number[], words: string): void {
    const gate = this.row?.systemid;
    if (!gate) return;
    this.picture.grey = !onOffManager.checkFunctionOpen(gate);
    const tips = this.node.child('tips');
    const label = tips?.child('label')?.component(RichText);
    if (!tips || !label) return;
    label.text = words;
    tips.active = fresh.includes(gate) && !onOffManager.getRecord(gate);
    this.button.scheduleOnce(this.hideTip, TIP);
  }

  private readonly hideTip = () => {
    this.node.child('tips')!.active = false;
  };

  private get picture(): Sprite {
    return this.node.child('bg')!.need(Sprite);
  }

  private async showPicture(address: string): Promise<void> {
    const [loaded] = await Promise.all([hub.remoteAssetsHelper.load_res(address, '.png'), this.icon]);
    if (loaded && this.node.isValid) this.picture.picture = loaded;
  }

  private async playEffect({ effurl, effpos = [], effscale = [] }: BtnEntryRow): Promise<void> {
    const effect = this.node.child('eff')?.component(Skeleton);
    if (!effect) return;
    effect.node.active = false;
    const figure = effurl && (await hub.assetHelper.load_res(effurl, 'skeleton'));
    if (!figure || !effect.isValid) return;
    effect.figure = figure;
    effect.play('animation', true);
    effect.node.setPosition(effpos[0] ?? 0, effpos[1] ?? 0, effpos[2] ?? 0);
    effect.node.setScale(effscale[0] ?? 0, effscale[1] ?? 0, effscale[2] ?? 0);
    effect.node.active = true;
  }

  private showFlag(words: string): void {
    const flag = this.node.child('newNode');
    const label = flag?.child('Label')?.component(Label);
    if (!flag || !label) return;
    flag.active = !!words;
    label.text = words;
    sizeOf(flag).width = sizeOf(label.node).width + 26;
  }

  /** After so many seconds, and from then on again and again. */
  countPlayers(delay = 0): void {
    // Not with the label's own timer: it is hidden until there is a count.
    this.button.schedule(this.count, COUNT, Number.POSITIVE_INFINITY, delay);
  }

  private readonly count = async () => {
    // A login also starts it while a lobby covers the hall.
    if (!this.node.activeInTree || !globalData.loginState) return;
    const rules = this.row ? countedRules(this.row, hub.deskManager.last_roomid) : [];
    const label = this.node.find('playerCountBg/playerCount')?.component(Label);
    if (!label || !rules.length) return;
    const count = await hub.deskService.getHallEntranceCount(rules);
    if (count === null || !label.isValid) return;
    label.text = `${dovTools.format(count)}人`;
    label.node.parent!.active = true;
  };
}
