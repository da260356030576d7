import { onOffManager } from '../../core/config/OnOffManager.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { type BtnEntryRow, EntryPart } from '../../core/tools/navigation.ts';
import { Skeleton } from '../../engine/animation/Skeleton.ts';
import type { Node } from '../../engine/Node.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import type { RuleRow } from '../../services/rooms/roomRows.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { setFlag } from '../../ui/kit/elements/marks.ts';
import { type FieldsOf, fieldsOf } from '../../ui/kit/layout.ts';
import { gameCard } from './cards.ts';
import { countedRules, lastRuleOf } from './gameEntries.ts';

/**
 * How often a game's button updates its number of players, and how long it shows that the game was unlocked, in
 * seconds.
 */
const COUNT_INTERVAL = 8;
const TIP_TIME = 5;

/**
 * The last known number of players of each game, by the name of its button. After a table, the hall is created again
 * and shows these numbers until it has fetched new ones.
 */
const lastCounts = new Map<string, number>();

/** Button for one of the hall's games, with its picture, flag, number of players and lock. */
export class GameButton {
  private readonly button: Button;
  private readonly picture: Sprite;
  private readonly effect: Skeleton;
  private readonly parts: FieldsOf<typeof gameCard>;
  /** Resolves when the button's own picture has loaded. */
  private readonly icon: Promise<void>;

  constructor(
    private readonly node: Node,
    private readonly row: BtnEntryRow,
    onChosen: () => void,
  ) {
    this.button = node.component(Button)!;
    this.picture = node.child(EntryPart.PICTURE)!.component(Sprite)!;
    this.effect = node.child(EntryPart.EFFECT)!.component(Skeleton)!;
    this.parts = fieldsOf(node, gameCard);
    this.icon = dovTools.initBtnRemoteIcon(node);

    UIEventListener.Get(node).Click(onChosen);
    setFlag(this.parts.newNode, row.tipsname ?? '');
    this.showCount();
    this.countPlayers(1);
  }

  /**
   * Greys the game out until the account's level unlocks it. If the current level has unlocked it and the player hasn't
   * opened it yet, a tip says so for some seconds.
   */
  showLock(newlyUnlocked: readonly number[], tipText: string): void {
    const { systemid: systemId } = this.row;
    if (!systemId) return;

    this.picture.grey = !onOffManager.checkFunctionOpen(systemId);

    const hasBeenOpened = onOffManager.getRecord(systemId);
    this.parts.tip.text = tipText;
    this.parts.tips.active = newlyUnlocked.includes(systemId) && !hasBeenOpened;
    this.button.scheduleOnce(this.hideTip, TIP_TIME);
  }

  private readonly hideTip = () => {
    this.parts.tips.active = false;
  };

  // ---- picture and effect

  /** Shows the picture and the effect of the rule set that the button opens. */
  showLastRule(): void {
    const rule = lastRuleOf(this.row, hub.deskManager.last_roomid);
    if (!rule) return;
    if (rule.bigIcon) void this.showPicture(rule.bigIcon);
    void this.playEffect(rule);
  }

  private async showPicture(address: string): Promise<void> {
    const isCurrent = trackLatest(this.node, 'picture');
    const [loadedPicture] = await Promise.all([hub.remoteAssetsHelper.load_res(address, '.png'), this.icon]);
    if (loadedPicture && isCurrent()) this.picture.picture = loadedPicture;
  }

  /** Shows the row's animated effect on the button, or none if the row has no effect. */
  private async playEffect({ effurl: address, effpos = [], effscale = [] }: RuleRow): Promise<void> {
    const { effect } = this;
    effect.node.active = false;
    const isCurrent = trackLatest(effect);
    const figure = address && (await hub.assetHelper.load_res(address, 'skeleton'));
    if (!figure || !isCurrent()) return;

    effect.figure = figure;
    effect.play('animation', true);

    const [x = 0, y = 0, z = 0] = effpos;
    effect.node.setPosition(x, y, z);

    const [scaleX = 0, scaleY = 0, scaleZ = 0] = effscale;
    effect.node.setScale(scaleX, scaleY, scaleZ);
    effect.node.active = true;
  }

  // ---- number of players

  /** Updates the number of players after `delay` seconds, and then at regular intervals. */
  countPlayers(delay = 0): void {
    // Uses the button's timer. The label is hidden until the number of players is known, and hiding a node pauses its
    // timers.
    this.button.schedule(this.count, COUNT_INTERVAL, Number.POSITIVE_INFINITY, delay);
  }

  private readonly count = async () => {
    // Don't fetch the number of players while a lobby covers the hall. The timer runs even then if the player has just
    // logged in.
    if (!this.node.activeInTree || !globalData.loginState) return;

    const rules = countedRules(this.row, hub.deskManager.last_roomid);
    if (!rules.length) return;

    const isCurrent = trackLatest(this.parts.playerCount);
    const count = await hub.deskService.getHallEntranceCount(rules);
    if (count === null || !isCurrent()) return;

    lastCounts.set(this.node.name, count);
    this.showCount();
  };

  private showCount(): void {
    const count = lastCounts.get(this.node.name);
    if (count === undefined) return;

    this.parts.playerCount.text = `${dovTools.format(count)}人`;
    this.parts.playerCount.node.parent!.active = true;
  }
}
