/*
 * Draws a table with one row per VIP level, next to two gifts that are for sale at the player's
 * own level. The base class fetches the privileges and calls `fill`, which redraws the rows and
 * both gift cards. The content comes from `D.vipGrow` and the player's level, not from the fetched
 * state. The list scrolls only if `fill` is told to select the player's level, so other refreshes
 * don't move it. Rows are placed by hand, so content height, row positions and scroll offset all
 * depend on `ROW_HEIGHT`.
 */
import { D, rowsOf } from '../../../core/config/D.ts';
import type { Privileges } from '../../../core/wire/hall/account.ts';
import type { Node } from '../../../engine/Node.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { me } from '../../../services/player/me.ts';
import type { VipLevelRow } from '../../../services/player/vipLevels.ts';
import { vipNumber } from '../../../services/player/vipNumber.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { group, image, text } from '../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { numberedKids } from '../../../ui/kit/elements/rows.ts';
import { scroll } from '../../../ui/kit/elements/scroll.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { buildNode, fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { listRow } from '../../../ui/kit/skins/panels.ts';
import { giftBlock, giftColumn, showSale } from './giftBlock.ts';
import { vipFormOf } from './VipForm.ts';
import { vipHeader } from './vipHeader.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiHallGuiZuVip: UiHallGuiZuVip;
  }
}

/** Captions for the texts in `vipPowerInfo`, from its second entry on. */
const COLUMNS = ['金币补至', '穗贝补至', '金币礼包', '礼包次数', '商城金币', '商城穗贝'];
/**
 * Captions and cells both use this start and `COLUMN_WIDTH`, and the caption group and the list
 * are both centred at x = -190, so each caption stands above its column. The sixth is at -206 + 5
 * * 98 = 284.
 */
const FIRST_COLUMN = -206;
const COLUMN_WIDTH = 98;
/**
 * Distance from one row to the next. The card itself is 6 lower, which leaves a gap between rows.
 */
const ROW_HEIGHT = 56;
const OWN_COLOR = '#D3341F';

const cellText = text('', { fontSize: 22, weight: 700 });
const toggle_template = rowCard(
  { size: [716, ROW_HEIGHT - 6] },
  {
    'badge@Sprite': image(null, { at: [-296, 0], size: [105, 45] }),
    'cells@': numberedKids(COLUMNS.length, () => cellText, { at: [FIRST_COLUMN, 0], step: [COLUMN_WIDTH, 0] }),
  },
);

const layout = dialog(
  { size: [1160, 640], title: '贵族特权' },
  {
    header: vipHeader,
    captions: group(
      { at: [-190, 132] },
      Object.fromEntries(
        COLUMNS.map((name, index) => [
          name,
          text(name, { at: [FIRST_COLUMN + index * COLUMN_WIDTH, 0], fontSize: 20, color: INK.second }),
        ]),
      ),
    ),
    'center_scrollView@ScrollView': scroll({ at: [-190, -90], size: [716, 412] }, {}),
    'gifts@': giftColumn(374),
    'closeBtn@': closeBtn(),
  },
);

/** Shows what each VIP level brings, the progress to the next one, and gifts for the player's own level. */
@window('hall_vip://UiHallGuiZuVip', layout)
export class UiHallGuiZuVip extends vipFormOf(layout) {
  gift_up!: Node;
  gift_down!: Node;

  override init(node: Node): void {
    super.init(node);
    this.gift_up = buildNode(giftBlock, 'gift_up', this.gifts);
    this.gift_down = buildNode(giftBlock, 'gift_down', this.gifts);
  }

  protected override fill(_state: Privileges, selectsOwnLevel: boolean): void {
    const { vip_level: ownLevel } = me();
    this.showLevels(ownLevel);
    if (selectsOwnLevel) this.scrollToLevel(ownLevel);

    // The two gifts that are for sale at the player's own level
    const { rewardBuy1 = 0, rewardBuy2 = 0 } = D.vipGrow[ownLevel] ?? {};
    const giftTitle = `贵族${vipNumber(ownLevel)}礼包`;
    // A card is hidden if its goods have no contents. After a purchase, the privileges are fetched
    // again and `fill` redraws both cards.
    showSale(this.gift_up, giftTitle, rewardBuy1, () => this.refreshAfterChange());
    showSale(this.gift_down, giftTitle, rewardBuy2, () => this.refreshAfterChange());
  }

  /** Lists all levels and highlights the player's own one. */
  private showLevels(ownLevel: number): void {
    // Sorted because `scrollToLevel` uses a level as a row index. That needs levels without gaps,
    // starting at 0.
    const levels = rowsOf(D.vipGrow).sort((a, b) => a.vipLevel - b.vipLevel);
    const { content } = this.center_scrollView;
    transformOf(content!).height = levels.length * ROW_HEIGHT;
    repeat(content!, toggle_template, levels, (node, level, index) => {
      // Rows are placed by their centres, downwards from the top: index 0 is at -28, index 3 at
      // -196.
      node.setPosition(0, -(index + 0.5) * ROW_HEIGHT);
      showLevel(node, level, level.vipLevel === ownLevel);
    });
  }

  private scrollToLevel(level: number): void {
    // Two lower levels stay in view. The first row is level 0.
    const firstVisibleLevel = level - 2;
    // For level 5, the first visible level is 3, so the offset is 3 * 56 = 168.
    this.center_scrollView.scrollTo({ y: firstVisibleLevel * ROW_HEIGHT });
  }
}

function showLevel(node: Node, { bigIcon, vipPowerInfo }: VipLevelRow, isOwn: boolean): void {
  node.component(Sprite)!.picture = listRow(isOwn ? 'chosen' : 'plain');
  const { badge, cells } = fieldsOf(node, toggle_template);
  void hub.util_ui.setStatic(badge, { url: bigIcon });

  // Cell 0 gets `vipPowerInfo[1]`, cell 5 gets `vipPowerInfo[6]`. An empty or missing text becomes
  // a dash.
  for (const [column, cell] of cells.children.entries()) {
    const label = cell.component(Label)!;
    // The first text is unused.
    label.text = vipPowerInfo[column + 1] || '-';
    label.color = isOwn ? OWN_COLOR : INK.main;
  }
}
