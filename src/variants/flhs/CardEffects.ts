import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient } from '../../core/state/openTable.ts';
import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import type { Node } from '../../engine/Node.ts';
import { shake } from '../../engine/shake.ts';
import { bezier, type Tween, tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import type { GameDesk } from '../../table/desk/GameDesk.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { View } from '../../table/protocol/seats.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { CARD_PICTURES, FIRE, FOREST, MOUNTAIN, USED_CARD_OFFSET, WIND } from './cards.ts';
import { flhsAudio } from './sounds.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameflhsSkill_use: CardEffects;
  }
}

export const useLayout = screen({ 'infoRoot@': screen({}) });

interface Effect {
  art: string;
  size: number;
  sound?: string;
  move(tween: Tween<Node>): Tween<Node>;
}

/**
 * How each picture moves before it fades out. The effects of the wind and forest cards are silent here, because their
 * sound plays when the player draws the tile.
 */
const EFFECTS: Record<'wind' | 'leaves' | 'shield' | 'burst' | 'card', Effect> = {
  wind: {
    art: 'skill-wind',
    size: 260,
    move: (run) => run.to(0.9, { scale: 1.25, angle: -360 }, { ease: 'quadOut' }),
  },
  leaves: {
    art: 'skill-leaves',
    size: 300,
    move: (run) => run.by(0.9, { y: -60, angle: 30 }, { ease: 'quadOut' }),
  },
  shield: {
    art: 'skill-shield',
    size: 170,
    sound: flhsAudio.use_shan,
    move: (run) => run.set({ scale: 0.3 }).to(0.3, { scale: 1 }, { ease: 'backOut' }).delay(0.9),
  },
  burst: {
    art: 'skill-burst',
    size: 190,
    sound: flhsAudio.use_huo_bao,
    move: (run) => run.set({ scale: 0.3 }).to(0.3, { scale: 1.15 }, { ease: 'quadOut' }).delay(0.15),
  },
  card: {
    art: '',
    size: 96,
    move: (run) => run.set({ scale: 0.4 }).to(0.2, { scale: 1 }, { ease: 'backOut' }).delay(0.7),
  },
};

/**
 * Position of the player's own cards. They are shown above the signs for moves, because the drawn tile may win at once.
 */
const OWN_POSITION = [0, 10] as const;
/** Distance between neighboring cards. */
const CARD_DISTANCE = 84;
const BALL_SIZE = 110;
/**
 * How long a fireball takes from appearing to hitting, in seconds, and how much of that it spends growing at the
 * thrower.
 */
const FLIGHT_SECONDS = 0.8;
const LAUNCH_TIME = 0.3;

/**
 * Effects of the element cards, which help with a draw or change a payment. None begins while the page is hidden, because
 * animations stand still then, and all of them would be played when the player returns.
 */
export class CardEffects extends formOf(useLayout) {
  /** Shows the element cards that a player uses to improve their next draw. */
  async showAni(view: View, kinds: readonly number[]): Promise<void> {
    if (globalData.isInBackground) return;

    (this as CardEffects).show();

    const isOwn = view === 0;
    const [x, y] = isOwn ? OWN_POSITION : this.headOf(view);

    const usesWind = kinds.includes(WIND);
    if (usesWind) this.playEffect('wind', x, y);

    // At the seats of other players, leaves only appear in the wind, if both cards are used together.
    const showsLeaves = kinds.includes(FOREST) && (isOwn || usesWind);
    if (showsLeaves) this.playEffect('leaves', x, y + 60);

    // The cards appear in front of these effects, next to each other, with their middle at this position.
    const firstCardX = x - ((kinds.length - 1) / 2) * CARD_DISTANCE;
    for (const [index, kind] of kinds.entries()) {
      this.playEffect('card', firstCardX + index * CARD_DISTANCE, y, CARD_PICTURES[kind]);
    }

    if (isOwn) shakeHand();

    await this.wait(1);
  }

  /** Shows the fireballs and shields that change a payment. Resolves when the coins can be shown. */
  async showPayment({ players }: HandScores): Promise<void> {
    if (globalData.isInBackground) return;

    // `is_pofeng` contains the kind of the card that a player has used, plus an offset.
    const playersUsing = (card: number) => players.filter(({ is_pofeng }) => is_pofeng === USED_CARD_OFFSET + card);
    const throwers = playersUsing(FIRE);
    const shieldedPlayers = playersUsing(MOUNTAIN);
    if (!throwers.length && !shieldedPlayers.length) return;

    (this as CardEffects).show();

    // Each thrower hits every player who has to pay.
    const payers = players.filter(({ real_score }) => real_score < 0);
    for (const thrower of throwers) {
      for (const payer of payers) {
        const isShielded = shieldedPlayers.includes(payer);
        void this.showHuo(viewOf(thrower), viewOf(payer), isShielded);
      }
    }

    // The shields appear while the fireballs are flying, or at once if there are none.
    const hasFireballs = throwers.length > 0;
    const shieldDelay = hasFireballs ? FLIGHT_SECONDS - LAUNCH_TIME : 0;
    for (const player of shieldedPlayers) this.scheduleOnce(() => this.showShan(viewOf(player)), shieldDelay);

    const fireSeconds = hasFireballs ? FLIGHT_SECONDS : 0;
    const shieldSeconds = shieldedPlayers.length ? 0.5 : 0;
    // Unlike `this.wait`, this also ends if the page is hidden meanwhile.
    await tableClient(mjClientBase).gameDesk.wait(fireSeconds + shieldSeconds);
  }

  showShan(view: View): void {
    this.playEffect('shield', ...this.headOf(view));
  }

  /**
   * Throws a fireball. It bursts in front of a shield; without a shield, it hits the player and shakes their portrait.
   */
  async showHuo(from: View, to: View, isShielded: boolean): Promise<void> {
    const [startX, startY] = this.headOf(from);
    const [headX, headY] = this.headOf(to);

    // A shield stops the ball before it reaches the player.
    const flownRatio = isShielded ? 0.82 : 1;
    const endX = startX + (headX - startX) * flownRatio;
    const endY = startY + (headY - startY) * flownRatio;

    // The ball flies in a curve, whose highest point is above the middle between start and end.
    const start = { x: startX, y: startY, z: 0 };
    const highPoint = { x: (startX + endX) / 2, y: (startY + endY) / 2 + 140, z: 0 };
    const end = { x: endX, y: endY, z: 0 };
    const flightPath = bezier(start, highPoint, end);

    const ballImage = image('art://skill-fireball', { at: [startX, startY], size: [BALL_SIZE, BALL_SIZE] });
    const ball = buildNode(ballImage, 'ball', this.infoRoot);
    hub.AudioHelper.Self?.playClip(flhsAudio.use_huo_fly);
    ball.setScale(0.2);
    await tween(ball)
      .to(LAUNCH_TIME, { scale: 1 }, { ease: 'backOut' })
      .path(FLIGHT_SECONDS - LAUNCH_TIME, flightPath, { ease: 'quadIn' })
      .ended();
    if (!ball.isValid) return;

    ball.destroy();
    this.playEffect('burst', endX, endY);
    if (!isShielded) hub.uiManager.get_loaded_ui('UiGameUser')?.shakeHead(to);
  }

  private headOf(view: View): readonly [x: number, y: number] {
    return hub.uiManager.get_loaded_ui('UiGameUser')?.headPositionOf(view) ?? [0, 0];
  }

  /** Plays an effect at this position. `picture` replaces the usual picture of the effect. */
  private playEffect(name: keyof typeof EFFECTS, x: number, y: number, picture?: string): void {
    const { art, size, sound, move } = EFFECTS[name];
    const node = buildNode(image(`art://${picture ?? art}`, { at: [x, y], size: [size, size] }), name, this.infoRoot);

    if (sound) hub.AudioHelper.Self?.playClip(sound);
    move(tween(node))
      .to(0.25, { opacity: 0 })
      .call(() => node.destroy())
      .start();
  }

  override onPlayHideEnd(): void {
    this.infoRoot.removeChildren();
  }
}

const viewOf = ({ user_id }: HandScores['players'][number]): View =>
  mjTools.site_2_index(mjTools.getUidToSiteInGame(user_id));

/** Shakes the player's hand by moving its camera. */
function shakeHand(): void {
  const { node } = (tableClient(mjClientBase).gameDesk as GameDesk).handCamera;
  shake(node, () =>
    tween(node).by(0.05, { z: 0.05 }).by(0.1, { z: -0.1 }).by(0.1, { z: 0.075 }).by(0.05, { z: -0.025 }),
  );
}
