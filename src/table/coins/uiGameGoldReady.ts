import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen } from '../../ui/kit/elements/basic.ts';
import { numbered } from '../../ui/kit/elements/rows.ts';
import { mjTools } from '../mjTools.ts';
import type { Seat } from '../protocol/seats.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGameGoldReady: uiGameGoldReady;
  }
}

/** Towards the middle from each panel, by place at the table. */
const PLACES = [
  [-370, -127],
  [440, 93],
  [-168, 317],
  [-440, 93],
] as const;

const layout = screen({
  'root@': numbered(PLACES.length, (view) =>
    image('art://tiles/mark-ready', { at: PLACES[view], size: [64, 64], hidden: true }),
  ),
});

/** Who is ready for the next hand. */
@window('ui_game_base://uiGameGoldReady', layout)
export class uiGameGoldReady extends formOf(layout) {
  override reload(site: Seat): void {
    const mark = this.root.child(String(mjTools.site_2_index(site)));
    if (mark) mark.active = true;
  }

  override onPlayHideEnd(): void {
    for (const mark of this.root.children) mark.active = false;
  }
}
