import { CURRENCIES } from '../../core/config/currencies.ts';
import { Particles, registerParticles } from '../../engine/animation/Particles.ts';
import { loadsBelow, waitForLoads } from '../../engine/assets/preloading.ts';
import { tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { formatAmount, tableCurrency } from '../../table/coins/amounts.ts';
import { closesAfterHand } from '../../table/families/closesAfterHand.ts';
import { PICTURE_TIMEOUT } from '../../table/screens/winNamePicture.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { colorBackdrop, group, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { GILDED, GOLD } from '../../ui/kit/palette.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameshiykwxbaofen: ScoreBox;
  }
}

/** What the chest animation shows: the stake, how many times the win doubles it, and the amount won. */
interface Chest {
  stake: number;
  doublings: number;
  won: number;
}

/** The coins, or pieces of another currency, that fly out of the chest. */
const burst = { count: 30, size: 54, seconds: 1.8, reach: 620, fall: 620 };
for (const { icon } of CURRENCIES) registerParticles({ [`chest/${icon}`]: { ...burst, picture: icon } });

const sumStyle = { ...GILDED, weight: 900, outlineWidth: 10 } as const;

export const boxLayout = screen({
  dim: colorBackdrop('#12071F', 0.56),
  'rays@': image('art://light-rays', { at: [0, 30], size: [900, 900], glow: true, hidden: true }),
  'closed@': image('art://item-box-closed', { at: [0, 10], size: [260, 260] }),
  'opened@': image('art://item-box-open', { at: [0, 10], size: [260, 260], hidden: true }),
  'burst@': group({ at: [0, 30] }, {}),
  'times@Label': text('', { at: [210, 110], fontSize: 64, ...sumStyle }),
  'won@Label': text('', { at: [0, -170], fontSize: 64, ...sumStyle, color: GOLD[1] }),
});

/** How long the sum is shown, in seconds. */
const SUM_TIME = 1.8;

/**
 * How long each doubling is shown, in seconds. They follow faster and faster, until the last two are shown longer to
 * build up suspense.
 */
function secondsForDoubling(doubling: number, lastDoubling: number): number {
  const isAmongLastTwo = doubling > lastDoubling - 2;
  return isAmongLastTwo ? 0.5 : Math.max(0.24, 0.4 - 0.04 * doubling);
}

/** A chest that shakes while the stake doubles, and opens to show the sum of a great win. */
export class ScoreBox extends closesAfterHand(formOf(boxLayout)) {
  async open({ stake, doublings, won }: Chest): Promise<void> {
    this.showChest('closed');
    // Also loads the open chest and the rays, which are still hidden.
    await waitForLoads(loadsBelow(this.node), PICTURE_TIMEOUT);

    for (let doubling = 1; doubling <= doublings; doubling++) {
      const multiplier = 2 ** doubling;
      // Never shows more than the amount won, which also depends on how many players pay.
      this.won.text = formatAmount(Math.min(won, stake * multiplier));
      this.animateMultiplier(multiplier);
      await this.wait(secondsForDoubling(doubling, doublings));
    }

    this.showChest('opened');
    this.won.text = `+${formatAmount(won)}`;
    this.opened.setScale(0.7);
    tween(this.opened).to(0.25, { scale: 1 }, { ease: 'backOut' }).start();
    this.burst.ensureComponent(Particles).play(`chest/${tableCurrency().icon}`);
    hub.AudioHelper.Self?.playClip(AudioName.reward);

    await this.wait(SUM_TIME);
    this.hide();
  }

  private showChest(state: 'closed' | 'opened'): void {
    this.closed.active = state === 'closed';
    this.opened.active = this.rays.active = this.burst.active = state === 'opened';
  }

  /** Shows the multiplier next to the closed chest, which shakes. */
  private animateMultiplier(multiplier: number): void {
    this.times.text = `×${multiplier}`;
    this.times.node.setScale(1.4);
    tween(this.times.node).to(0.2, { scale: 1 }, { ease: 'backOut' }).start();
    tween(this.closed).to(0.06, { angle: 5 }).to(0.1, { angle: -5 }).to(0.06, { angle: 0 }).start();
    hub.AudioHelper.Self?.playClip(AudioName.pai_select);
  }
}
