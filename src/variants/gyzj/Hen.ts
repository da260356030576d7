import { pictureAt } from '../../engine/assets/pictures.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { closesAfterHand } from '../../table/families/closesAfterHand.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen } from '../../ui/kit/elements/basic.ts';
import { HEN_RUN_SECONDS } from './chickens.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamejieff: Hen;
  }
}

/** Horizontal positions at which the running hen starts and ends. */
const [LEFT, RIGHT] = [-460, 460];
const GROUND_Y = 10;
const STEP_COUNT = 8;
/** How high the hen jumps with each step, and by how many degrees it leans. */
const [JUMP_HEIGHT, LEAN] = [26, 8];

const layout = screen({
  // Shown in the middle, because a claim of the chicken (bonus tile) is also announced at the claiming player's seat.
  'sign@Sprite': image(null, { at: [0, 36], size: [380, 181] }),
  // In front of the sign, which would otherwise hide the hen while it passes.
  'hen@Sprite': image('art://hen', { at: [LEFT, GROUND_Y], size: [170, 170] }),
});

/**
 * Lets a hen run across the table for the first discarded chicken (bonus tile) of each kind, and again if another
 * player claims that tile.
 */
@window('ui_gyzj://uigamejieff', layout)
export class Hen extends closesAfterHand(formOf(layout)) {
  async run({ isClaimed, isBlack }: { isClaimed: boolean; isBlack: boolean }): Promise<void> {
    (this as Hen).show();
    this.hen.picture = pictureAt(`art://hen${isBlack ? '-black' : ''}`);
    this.sign.picture = pictureAt(`art://tiles/call-${isClaimed ? 'zerenji' : 'chongfengji'}`);

    const { node } = this.hen;
    stopTweens(node);
    node.setPosition(LEFT, GROUND_Y);

    let lastStep = -1;
    /** Moves the hen to where it is after this number of steps, for example 2.5. */
    const moveHen = (steps: number) => {
      // Each step begins with a sound.
      const currentStep = Math.floor(steps);
      if (currentStep > lastStep) hub.AudioHelper.Self?.playClip(AudioName.pai_click);
      lastStep = currentStep;

      // The hen jumps with each step, and leans to the left and to the right in turn.
      const swing = Math.sin(Math.PI * steps);
      node.x = LEFT + ((RIGHT - LEFT) * steps) / STEP_COUNT;
      node.y = GROUND_Y + JUMP_HEIGHT * Math.abs(swing);
      node.angle = LEAN * swing;
    };

    await tween(node).count(HEN_RUN_SECONDS, 0, STEP_COUNT, moveHen).ended();
    this.hide();
  }
}
