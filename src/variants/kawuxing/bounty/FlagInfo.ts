import { globalData } from '../../../core/state/GlobalData.ts';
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
import { buildNode } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { BONDS, FLAGS } from './bonds.ts';
import type { bountyData, SeatFlags } from './bountyData.ts';
import { flagArt } from './FlagBoard.ts';

const [PANEL_WIDTH, HEAD_HEIGHT, LINE_HEIGHT] = [460, 190, 56];
const FLAG_SIZE = [42, 57] as const;
/** Opacity of a missing flag. */
const MISSING_OPACITY = 70;

export const infoLayout = screen({
  // A tap anywhere closes it.
  'root@': closeOnTap(colorBackdrop('#12071F', 0.3)),
  'bg@': screen({}),
});

/** Creates a number with its name above it. */
const namedNumber = (index: number, name: string, times: number) =>
  group(
    { at: [(index - 1) * 140, 0], size: [140, 60] },
    {
      name: text(name, { at: [0, 16], fontSize: 18, color: INK.cream }),
      times: text(`x${times}`, { at: [0, -12], fontSize: 28, weight: 900, color: INK.sum }),
    },
  );

const createFlagCounts = ({ zhanQidataArr }: SeatFlags) =>
  FLAGS.map((value, index) => {
    const count = zhanQidataArr.find(({ zqVal }) => zqVal === value)?.zqNum ?? 0;
    return group(
      { at: [(index - 1) * 140, 0], size: [140, 60] },
      {
        flag: image(flagArt(value), { at: [-22, 0], size: FLAG_SIZE, opacity: count ? 255 : MISSING_OPACITY }),
        count: text(`x${count}`, { at: [26, 0], fontSize: 24, weight: 700, color: INK.cream }),
      },
    );
  });

/** Creates the line of a bond: its name, its multiple, and which of its flags have been planted. */
function createBondLine({ trammelsid, trammelsbei, trammelspaiArr }: SeatFlags['trammelsArr'][number], y: number) {
  const bond = BONDS.find(({ id }) => id === trammelsid);
  const row = trammelspaiArr.map(({ zqVal, zqflg }) =>
    image(flagArt(zqVal), { size: FLAG_SIZE, opacity: zqflg ? 255 : MISSING_OPACITY }),
  );
  const color = trammelsbei ? INK.sum : INK.cream;
  return group(
    { at: [0, y], size: [PANEL_WIDTH - 40, LINE_HEIGHT] },
    {
      name: text(bond?.name ?? '', { at: [-210, 11], anchor: [0, 0.5], fontSize: 22, weight: 700, color }),
      times: text(`羁绊 x${trammelsbei && bond ? bond.times : 0}`, {
        at: [-210, -15],
        anchor: [0, 0.5],
        fontSize: 18,
        color,
      }),
      flags: autoLayout({ at: [210, 0], anchor: [1, 0.5], layout: { spacingX: 6 } }, Object.fromEntries(row.entries())),
    },
  );
}

function createPanel(info: SeatFlags) {
  const { zhanQiBei, trammelsBei, totalBei, trammelsArr } = info;
  const height = HEAD_HEIGHT + trammelsArr.length * LINE_HEIGHT;
  const [sumsY, flagsY] = [height / 2 - 50, height / 2 - 122];
  const sums = [
    namedNumber(0, '战旗', zhanQiBei),
    namedNumber(1, '羁绊', trammelsBei),
    namedNumber(2, '总倍数', totalBei),
  ];
  return darkPanel(
    { size: [PANEL_WIDTH, height] },
    {
      sums: group({ at: [0, sumsY] }, Object.fromEntries(sums.entries())),
      flags: group({ at: [0, flagsY] }, Object.fromEntries(createFlagCounts(info).entries())),
      bonds: group(
        { at: [0, flagsY - 36 - LINE_HEIGHT / 2] },
        Object.fromEntries(trammelsArr.map((bond, index) => [index, createBondLine(bond, -index * LINE_HEIGHT)])),
      ),
    },
  );
}

/** Shows which flags a player has planted, and what they are worth together. */
export class FlagInfo extends closesAfterHand(formOf(infoLayout)) {
  override reload(site: Seat): void {
    const info = (globalData.gameData as bountyData).zhanqiInfo[site];
    this.bg.removeChildren();
    if (!info) return;
    const view = mjTools.site_2_index(site);
    const seat = buildNode(atSeat(view, { panel: createPanel(info) }), 'seat', this.bg);
    const panel = seat.child('panel')!;
    const { width, height } = transformOf(panel);
    panel.setPosition(...cardPosition(view, [width, height]));
  }
}
