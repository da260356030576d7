import { tableData } from '../../../core/state/openTable.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { closesAfterHand } from '../../../table/families/closesAfterHand.ts';
import { mjTools } from '../../../table/mjTools.ts';
import type { Seat } from '../../../table/protocol/seats.ts';
import { atSeat, cardPosition } from '../../../table/screens/SeatPlace.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { colorBackdrop, group, image, screen, text } from '../../../ui/kit/elements/basic.ts';
import { closeOnTap } from '../../../ui/kit/elements/closeOnTap.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { buildNode, fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { BONDS, FLAGS } from './bonds.ts';
import { bountyData, type SeatFlags } from './bountyData.ts';
import { flagArt } from './FlagBoard.ts';

/**
 * Width of the panel, height of its upper part with the multipliers and flags, and height of each line for a bond (set
 * of flags).
 */
const [PANEL_WIDTH, HEAD_HEIGHT, LINE_HEIGHT] = [460, 190, 56];
/**
 * Distances from the upper edge of the panel to the middle of the multipliers, the flags, and the first bond (set of
 * flags).
 */
const [SUMS_OFFSET, FLAGS_OFFSET, BONDS_OFFSET] = [50, 122, 158 + LINE_HEIGHT / 2];
/** Width of each of the three columns in the upper part of the panel. */
const COLUMN_WIDTH = 140;
const columnX = (index: number) => (index - 1) * COLUMN_WIDTH;
const FLAG_SIZE = [42, 57] as const;
/** Opacity of a flag that the player hasn't planted. */
const MISSING_OPACITY = 70;

export const infoLayout = screen({
  // A tap anywhere closes the window.
  'root@': closeOnTap(colorBackdrop('#12071F', 0.3)),
  'bg@': screen({}),
});

/** Elements of a layout need names. These are called '0', '1' and so on. */
const nameByIndex = <Part>(elements: readonly Part[]): Record<string, Part> => Object.fromEntries(elements.entries());

/** Creates a multiplier with its name above it. */
const createMultiplier = (column: number, name: string, multiplier: number) =>
  group(
    { at: [columnX(column), 0], size: [COLUMN_WIDTH, 60] },
    {
      name: text(name, { at: [0, 16], fontSize: 18, color: INK.cream }),
      times: text(`x${multiplier}`, { at: [0, -12], fontSize: 28, weight: 900, color: INK.sum }),
    },
  );

const createFlagCounts = ({ zhanQidataArr }: SeatFlags) =>
  FLAGS.map((value, index) => {
    const count = zhanQidataArr.find(({ zqVal }) => zqVal === value)?.zqNum ?? 0;
    return group(
      { at: [columnX(index), 0], size: [COLUMN_WIDTH, 60] },
      {
        flag: image(flagArt(value), { at: [-22, 0], size: FLAG_SIZE, opacity: count ? 255 : MISSING_OPACITY }),
        count: text(`x${count}`, { at: [26, 0], fontSize: 24, weight: 700, color: INK.cream }),
      },
    );
  });

/** Creates the line of a bond (set of flags): its name, its multiplier, and which of its flags have been planted. */
function createBondLine(sentBond: SeatFlags['trammelsArr'][number], y: number) {
  const { trammelsid: bondId, trammelsbei: currentMultiplier, trammelspaiArr: sentFlags } = sentBond;
  const bond = BONDS.find(({ id }) => id === bondId);
  const isCompleted = currentMultiplier !== 0;
  const shownMultiplier = isCompleted && bond ? bond.times : 0;
  const color = isCompleted ? INK.sum : INK.cream;

  const flags = sentFlags.map(({ zqVal: value, zqflg: isPlanted }) =>
    image(flagArt(value), { size: FLAG_SIZE, opacity: isPlanted ? 255 : MISSING_OPACITY }),
  );

  return group(
    { at: [0, y], size: [PANEL_WIDTH - 40, LINE_HEIGHT] },
    {
      name: text(bond?.name ?? '', { at: [-210, 11], anchor: [0, 0.5], fontSize: 22, weight: 700, color }),
      times: text(`羁绊 x${shownMultiplier}`, { at: [-210, -15], anchor: [0, 0.5], fontSize: 18, color }),
      flags: autoLayout({ at: [210, 0], anchor: [1, 0.5], layout: { spacingX: 6 } }, nameByIndex(flags)),
    },
  );
}

function createPanel(info: SeatFlags) {
  const { zhanQiBei, trammelsBei, totalBei, trammelsArr: bonds } = info;
  const multipliers = [
    createMultiplier(0, '战旗', zhanQiBei),
    createMultiplier(1, '羁绊', trammelsBei),
    createMultiplier(2, '总倍数', totalBei),
  ];
  const flagCounts = createFlagCounts(info);
  const bondLines = bonds.map((bond, index) => createBondLine(bond, -index * LINE_HEIGHT));

  const height = HEAD_HEIGHT + bonds.length * LINE_HEIGHT;
  const top = height / 2;
  return darkPanel(
    { size: [PANEL_WIDTH, height] },
    {
      sums: group({ at: [0, top - SUMS_OFFSET] }, nameByIndex(multipliers)),
      flags: group({ at: [0, top - FLAGS_OFFSET] }, nameByIndex(flagCounts)),
      bonds: group({ at: [0, top - BONDS_OFFSET] }, nameByIndex(bondLines)),
    },
  );
}

/** Shows which flags a player has planted, and by how much they multiply a win. */
export class FlagInfo extends closesAfterHand(formOf(infoLayout)) {
  override reload(site: Seat): void {
    const info = tableData(bountyData).zhanqiInfo[site];
    this.bg.removeChildren();
    if (!info) return;

    const view = mjTools.site_2_index(site);
    const layout = atSeat(view, { 'panel@': createPanel(info) });
    const { panel } = fieldsOf(buildNode(layout, 'seat', this.bg), layout);

    // The position depends on the size of the panel, which grows with the number of bonds.
    const { width, height } = transformOf(panel);
    panel.setPosition(...cardPosition(view, [width, height]));
  }
}
