import { DeskState } from '../../../core/state/DeskState.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { Component } from '../../../engine/Component.ts';
import { registerClass } from '../../../engine/registry.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { showPlayer } from '../../../services/player/showPlayer.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { group, image, text, title, withComponent } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { headFrame } from '../../../ui/kit/elements/headFrame.ts';
import { progress } from '../../../ui/kit/elements/inputs.ts';
import { nick } from '../../../ui/kit/elements/nick.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { buildNode, type FieldsOf, fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { danBadge } from '../pages/dan/DanBadge.ts';
import type { MatchPlayer } from './MatchPlayer.ts';

declare module '../../../ui/kit/layout.ts' {
  interface Kinds {
    PlayerPanel: PlayerPanel;
  }
}

const numberStyle = { font: 'text', weight: 900 } as const;
const countStyle = { ...numberStyle, at: [12, 0], anchor: [0, 0.5], fontSize: 16, color: INK.sum } as const;
const ICON_STYLE = { size: [20, 27] } as const;
const NEAR_TARGET_RATIO = 0.9;
/** Marks a number that is close to its limit. Unlike `INK.warning`, it stands out on dark panels. */
export const ALERT_COLOR = '#FF6A5E';

const PANEL_SIZE = [390, 84] as const;
const panel = darkPanel(
  { size: PANEL_SIZE, radius: 20 },
  {
    'head@Sprite': image('art://face-01', { at: [-156, 0], size: [48, 48] }),
    'frame@Skeleton': headFrame({ at: [-156, 0], size: [48, 48] }),
    'user_name@Label': nick(160, { at: [-118, 22], anchor: [0, 0.5], fontSize: 20, weight: 700, color: INK.cream }),
    'dan@c10ttlDanBadge': danBadge({ at: [-96, -24], hasName: false }),
    'score@Label': text('0', { ...numberStyle, at: [-118, -8], anchor: [0, 0.5], fontSize: 34, color: INK.sum }),
    'becleared@Label': title('', { at: [118, 0], fontSize: 26 }),
    'witness@': btn('观战', { at: [126, 0], size: [104, 54], color: 'jade', fontSize: 22, hidden: true }),
    'hit@': group(
      { at: [128, 0] },
      {
        'hit_num@Label': title('', { at: [-4, 14], fontSize: 26, font: 'text' }),
        'bar@ProgressBar': progress({ at: [0, -20], size: [104, 14] }),
      },
    ),
    'doubles@': group(
      { at: [-8, -27], hidden: true },
      { icon: image('art://tiles/tile-60', ICON_STYLE), 'doubleNum@Label': text('', countStyle) },
    ),
    'delays@': group(
      { at: [46, -27], hidden: true },
      { icon: image('art://tiles/tile-61', ICON_STYLE), 'delayNum@Label': text('', countStyle) },
    ),
    'schedule@ProgressBar': progress({ at: [-72, -28], size: [92, 14], hidden: true }),
  },
);

/**
 * Shows one player's points, their chain of pairs removed in quick succession, and the time left to continue it. It is
 * updated from the player's record in every frame.
 */
@registerClass('PlayerPanel')
export class PlayerPanel extends Component {
  /** Called when the player wants to watch the board of the player shown here. */
  watch: () => void = () => {};
  private builtParts: FieldsOf<typeof panel> | null = null;
  private player: MatchPlayer | null = null;
  private shownScore = -1;

  private get parts(): FieldsOf<typeof panel> {
    if (!this.builtParts) {
      this.builtParts = fieldsOf(buildNode(panel, 'panel', this.node), panel);
      UIEventListener.Get(this.builtParts.witness).Click(() => this.watch());
    }
    return this.builtParts;
  }

  show(player: MatchPlayer): void {
    this.player = player;
    this.shownScore = player.score;
    this.updateScore();

    const { head, frame, user_name: name, dan } = this.parts;
    void showPlayer(player.uid, { head, frame, name });
    void dan.setInfo(player.uid);
    this.update();
  }

  override update(): void {
    const { player } = this;
    if (!player) return;

    const { score, target } = player;
    if (score !== this.shownScore) this.animateScore(score);

    this.updateStatus(player);
    this.updateEffects(player);

    const { schedule } = this.parts;
    const hasTarget = target > 0;
    if (schedule.node.active !== hasTarget) this.updateScore();
    if (hasTarget) schedule.progress = Math.min(1, score / target);
  }

  /**
   * Shows one of three things in the same place: the button for watching the player's board, a note that the board has
   * ended, or the player's chain of pairs.
   */
  private updateStatus(player: MatchPlayer): void {
    const { witness, becleared, hit } = this.parts;
    const { combo, isDone, canBeWatched } = player;
    const isChainVisible = combo.isRunning && !isDone && !canBeWatched;

    witness.active = canBeWatched;
    becleared.text = isDone && !canBeWatched ? '已结束' : '';
    hit.active = isChainVisible;
    if (isChainVisible) this.updateChain(player);
  }

  private updateChain({ combo, target, isOwn, gain }: MatchPlayer): void {
    const { hit_num, bar } = this.parts;
    const isEndless = target > 0;

    // In the endless game, the points for the player's own last pair already appear on the board.
    const isGainVisible = gain > 0 && !(isEndless && isOwn);
    const texts = [];
    if (combo.index > 0) texts.push(`x${combo.index}`);
    if (isGainVisible) texts.push(`+${gain}`);
    hit_num.text = texts.join(' ');

    // In the endless game, only the player's own chain shows how much time is left for the next pair.
    bar.node.active = isOwn || !isEndless;

    // Once that time is over, the delays (extra time from prop tiles) are used up one after another. The bar shows how
    // much is left of the current one, which is the part of `delaysLeft` after the decimal point.
    const { timeFraction, delaysLeft } = combo;
    bar.progress = timeFraction > 0 ? timeFraction : delaysLeft % 1;
  }

  /** Shows how much longer points count double, and how many delays (extra time from prop tiles) are left. */
  private updateEffects({ combo, isDone }: MatchPlayer): void {
    const { doubles, doubleNum, delays, delayNum } = this.parts;
    const delayCount = combo.availableDelays;
    // The game can end while both players could still make moves.
    const canScore = !isDone && globalData.deskStateType !== DeskState.over;

    doubles.active = combo.doubleSecondsLeft > 0 && canScore;
    doubleNum.text = `${Math.ceil(combo.doubleSecondsLeft)}`;
    delays.active = delayCount > 0 && canScore;
    delayNum.text = `${delayCount}`;
  }

  /** Shows the score. If the game ends at a target score, the player also sees that target next to their own score. */
  private updateScore(): void {
    const { score, target, isOwn } = this.player!;
    const { score: scoreLabel, schedule } = this.parts;

    // The text is smaller if there is a target, to make room for the progress bar below it.
    const hasTarget = target > 0;
    const isNearTarget = hasTarget && score >= NEAR_TARGET_RATIO * target;
    scoreLabel.assign({
      text: hasTarget && isOwn ? `${score}/${target}` : `${score}`,
      fontSize: hasTarget ? 24 : 34,
      color: isNearTarget ? ALERT_COLOR : INK.sum,
    });
    scoreLabel.node.y = hasTarget ? -2 : -8;
    schedule.node.active = hasTarget;
  }

  private animateScore(score: number): void {
    this.shownScore = score;
    this.updateScore();

    const { node } = this.parts.score;
    stopTweens(node);
    node.setScale(1);
    tween(node).to(0.1, { scale: 1.3 }).to(0.1, { scale: 1 }).start();
  }
}

export const playerPanel = withComponent(group({ size: PANEL_SIZE }, {}), 'PlayerPanel', PlayerPanel);
