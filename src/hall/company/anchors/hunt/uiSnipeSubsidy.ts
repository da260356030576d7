import type { Prop } from '../../../../core/wire/Prop.ts';
import { hub } from '../../../../hub.ts';
import { cellOf, namedAmountOf } from '../../../../services/player/rewards/rewards.ts';
import { AudioName } from '../../../../ui/audio/AudioName.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../../ui/forms/UiFrmBase.ts';
import { group, image, screen, title } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../../../ui/kit/elements/closeOnTap.ts';
import { arrangeInRows, showCells } from '../../../popups/rewards/RewardItem.ts';
import { rewardBackdrop } from '../../../popups/rewards/rewardBackdrop.ts';

const layout = screen({
  ...rewardBackdrop,
  'root@': group(
    {},
    {
      ribbon: image('art://ribbon-red', { at: [0, 190], size: [620, 90] }),
      title: title('狙击补贴', { at: [0, 196], fontSize: 50, spacing: 6 }),
      'props@': group({ at: [0, -4] }, {}),
      'btn_ok@': closeOnTap(btn('收下', { at: [0, -250], size: [250, 76] })),
    },
  ),
});

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiSnipeSubsidy: uiSnipeSubsidy;
  }
}

/** Maximum number of rewards in one row. More are split into two rows. */
const MAX_PER_ROW = 5;
/** Horizontal and vertical distance between the centers of two cells. */
const CELL_STEP = [184, 176] as const;
const CELL_SIDE = 128;
const MAX_NAME_WIDTH = 170;

/** Shows the rewards for a hunt, in which players try to beat a streamer at the table. */
@window('hall_anchors://uiSnipeSubsidy', layout)
export class uiSnipeSubsidy extends formOf(layout) {
  override reload({ props }: { props: Prop[] }): void {
    const cells = props.map((prop) => cellOf(prop, namedAmountOf));
    const rowCount = cells.length > MAX_PER_ROW ? 2 : 1;
    showCells(this.props, arrangeInRows(cells, rowCount, CELL_STEP), CELL_SIDE, MAX_NAME_WIDTH);
    hub.AudioHelper.Self?.playClip(AudioName.reward);
  }
}
