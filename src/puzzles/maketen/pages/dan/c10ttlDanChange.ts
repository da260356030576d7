import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import type { MakeTenDanChange } from '../../../../core/wire/hall/makeTenPages.ts';
import { loadsBelow } from '../../../../engine/assets/preloading.ts';
import type { Node } from '../../../../engine/Node.ts';
import { stopTweens, tween } from '../../../../engine/tween.ts';
import { danCard, preloadDanIcon, showDan, showStars, swellStar } from '../../../../hall/rooms/dan/danBadge.ts';
import { hub } from '../../../../hub.ts';
import { AudioName } from '../../../../ui/audio/AudioName.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../../ui/forms/UiFrmBase.ts';
import { image } from '../../../../ui/kit/elements/basic.ts';
import { dialog } from '../../../../ui/kit/elements/dialog.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { danIdToStarNum, danOf, isMaxDan, neededScoreOf, tenDanView } from '../../../shared/dans.ts';
import { type ProgressMove, progressMoves } from './progressMoves.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlDanChange: c10ttlDanChange;
  }
}

declare module '../../../../core/events/Events.ts' {
  interface Events {
    on_show_result_button: [];
  }
}

const layout = dialog(
  { size: [560, 500], title: '段位变化', staysOpen: true },
  {
    'rays@': image('art://light-rays', { at: [0, 30], size: [420, 420], opacity: 90, hidden: true }),
    'dan@': danCard({ at: [0, -34] }, 200),
  },
);

const levelOfDan = (danId: number): number => danOf(danId)?.danLV ?? 1;

/** Shows how a game has changed the player's dan (skill rank), one dan after another, and then closes. */
@window('ui_c10pages://c10ttlDanChange', layout)
export class c10ttlDanChange extends formOf(layout) {
  private onClosed: () => void = () => {};

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
  }

  /** Resolves when the window has closed, for whatever reason. */
  closed(): Promise<void> {
    return new Promise((resolve) => {
      this.onClosed = resolve;
    });
  }

  override reload(change: MakeTenDanChange): void {
    stopTweens(this.dan);
    this.dan.setScale(1);
    this.rays.active = false;
    this.showDan(change.old_dan_id, change.old_score);
    void this.animateChange(change);
  }

  private async animateChange(change: MakeTenDanChange): Promise<void> {
    const isCurrent = this.trackOpening();
    const moves = progressMoves(change, neededScoreOf);
    this.preloadPictures(moves);
    await this.wait(1);

    for (const [index, move] of moves.entries()) {
      if (!isCurrent()) return;

      // The first movement belongs to the dan (skill rank) that is already shown. Each further one starts the next dan.
      const previousMove = moves[index - 1];
      if (previousMove) {
        if (move.dan < previousMove.dan) await this.putOutStar(previousMove.dan);
        if (!isCurrent()) return;

        this.showDan(move.dan, move.from);
        if (move.dan > previousMove.dan) swellStar(this.stars, danIdToStarNum(move.dan, 0) - 1);
        this.animateDan(levelOfDan(move.dan) > levelOfDan(previousMove.dan));
        await this.wait(0.7);
        if (!isCurrent()) return;
      }

      await this.animateProgress(move);
    }

    await this.wait(1);
    if (isCurrent()) this.hide();
  }

  /** Loads the rays and the badges of the next dans while the old dan is shown. */
  private preloadPictures(moves: readonly ProgressMove[]): void {
    void loadsBelow(this.rays);
    for (const { dan } of moves) {
      const row = danOf(dan);
      if (row) preloadDanIcon(row.danIcon1);
    }
  }

  /** The top dan (skill rank) can have hundreds of stars, so they are shown as a number instead of a row. */
  private showDan(dan: number, score: number): void {
    showDan(this.dan, tenDanView(dan, score));
    if (isMaxDan(dan)) showStars(this.stars, danIdToStarNum(dan, score), true);
  }

  private get stars(): Node {
    return fieldsOf(this.dan, danCard).starRoot;
  }

  /** Shows that the player loses the last star of a dan (skill rank), before the dan below it appears. */
  private async putOutStar(dan: number): Promise<void> {
    // On the top level, the stars are a number.
    if (isMaxDan(dan)) return;

    const lostIndex = danIdToStarNum(dan, 0) - 1;
    showStars(this.stars, lostIndex);
    swellStar(this.stars, lostIndex);
    await this.wait(0.4);
  }

  /**
   * Animates the step from one dan (skill rank) to another. If it leads to a higher level, which is a group of dans,
   * rays and a sound are added.
   */
  private animateDan(isHigher: boolean): void {
    this.rays.active = isHigher;
    if (isHigher) hub.AudioHelper.Self?.playClip(AudioName.eff_add_score);
    tween(this.dan)
      .to(0.12, { scale: isHigher ? 1.2 : 1.06 })
      .to(0.2, { scale: 1 }, { ease: 'backOut' })
      .start();
  }

  private async animateProgress({ dan, from, to }: ProgressMove): Promise<void> {
    const isCurrent = this.trackOpening();
    const neededScore = neededScoreOf(dan);
    const { pbbar: bar, progress: label } = fieldsOf(this.dan, danCard);

    await tween(this.dan)
      .count(1, from, to, (score) => {
        bar.progress = Math.min(1, score / neededScore);
        label.assign({ text: `${Math.floor(score)}/${neededScore}` });
      })
      .ended();
    if (isCurrent()) this.showDan(dan, to);
  }

  override onPlayHideEnd(): void {
    stopTweens(this.dan);
    this.onClosed();
    eventMananger.sendEvent(EventName.on_show_result_button);
  }

  override onDestroy(): void {
    super.onDestroy();
    this.onClosed();
  }
}
