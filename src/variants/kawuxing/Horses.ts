import { tableData } from '../../core/state/openTable.ts';
import { tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { tileReveal } from '../../table/families/tileReveal.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { kwxData } from './kwxData.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameshiykwxmaima: Horses;
    uigamefkkwxmaima: Horses;
  }
}

const CENTER = { x: 0, y: 30, scale: 1 };
/** How long the tiles take to fly in, and how long they then stay face down, in seconds. */
const [FLIGHT_TIME, COVERED_TIME] = [0.3, 0.4];

/** Shows the horses: tiles drawn after a win, each of which doubles the win if it hits. */
export class Horses extends tileReveal({ caption: (hits) => tableData(kwxData).horseText(hits) }) {
  /** Seat from which the tiles fly in. If undefined, they appear in place. */
  owner: Seat | undefined;

  protected override async animateBox(): Promise<void> {
    const { box, owner } = this;
    this.caption.text = '';

    if (owner !== undefined) {
      const [x, y] = hub.uiManager.get_loaded_ui('UiGameUser')?.headPositionOf(mjTools.site_2_index(owner)) ?? [0, 0];
      box.setPosition(x, y).setScale(0.1);
      tween(box).to(FLIGHT_TIME, CENTER, { ease: 'cubicOut' }).start();
      await this.wait(FLIGHT_TIME);
    }

    await this.wait(COVERED_TIME);
  }
}
