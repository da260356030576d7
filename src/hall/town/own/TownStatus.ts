/*
 * Writes a town's state into labels, a bar and counters that belong to the screen of the player's
 * own town. `draw` fills in all of them, while `change` touches just those that depend on the
 * changed property. Both take what they show from `town`, so it must already hold the new state;
 * the old value only decides whether the star pulses.
 */
import { D } from '../../../core/config/D.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { setNumber } from '../../../ui/kit/elements/rewards.ts';
import type { TownChange, TownData } from '../service/TownData.ts';
import type { OwnTown } from './OwnTown.ts';

type Parts = Pick<
  OwnTown,
  'townlv' | 'starnum' | 'starnummax' | 'starProgressBg' | 'starAni' | 'defNum' | 'userstarNum'
>;

/** The bar above the player's own town, with street, stars and defense. */
export class TownStatus {
  constructor(private readonly parts: Parts) {}

  draw(town: TownData, streetName: string): void {
    const { townlv, starnummax, userstarNum } = this.parts;
    townlv.text = streetName;
    // Has to come before `showGrade`, which reads the total back from this label.
    starnummax.text = `${town.total_grade}`;
    this.showGrade(town.user_grade);
    this.showDefence(town);
    setNumber(userstarNum, town.user_star);
  }

  /** Shows a change to the town. If the street has got more stars, the star next to their number pulses. */
  change(town: TownData, { prop, oldValue, newValue }: TownChange): void {
    if (prop === 'user_grade' && newValue !== oldValue) {
      this.showGrade(town.user_grade);
      if (town.user_grade > Number(oldValue)) pulse(this.parts.starAni);
    }
    if (prop === 'defense_card') this.showDefence(town);
    if (prop === 'user_star') setNumber(this.parts.userstarNum, town.user_star);
  }

  private showGrade(stars: number): void {
    const { starnum, starnummax, starProgressBg } = this.parts;
    starnum.text = `${stars}`;
    // The divisor is at least 1, so a total of 0 can't cause a division by zero. With 7 of 20
    // stars, the bar is at 0.35.
    starProgressBg.progress = stars / Math.max(1, Number(starnummax.text));
  }

  private showDefence({ defense_card, city_grade }: TownData): void {
    setNumber(this.parts.defNum, `${defense_card}/${D.cityList[city_grade]?.defLmt ?? 0}`);
  }
}

function pulse(node: Node): void {
  // Ends a pulse that is still running, so that two quick changes don't both scale the star.
  stopTweens(node);
  tween(node).to(0.1, { scale: 1.5 }).to(0.1, { scale: 1 }).start();
}
