import { tableData } from '../../../core/state/openTable.ts';
import { pictureAt } from '../../../engine/assets/pictures.ts';
import { preloadAssets } from '../../../engine/assets/preloading.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { hub } from '../../../hub.ts';
import { closesAfterHand } from '../../../table/families/closesAfterHand.ts';
import { mjTools } from '../../../table/mjTools.ts';
import type { Seat } from '../../../table/protocol/seats.ts';
import type { MessageOf } from '../../../table/protocol/TableMessages.ts';
import { ownFaces } from '../../../table/table.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, image, screen, text } from '../../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { BONDS, type Bond } from './bonds.ts';
import { bountyData } from './bountyData.ts';
import type { bounty } from './messages.ts';
import { announce } from './sounds.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uigamexskwxuserflg: FlagBoard;
  }
}

type PlantedFlag = MessageOf<typeof bounty.PLANTED_FLAG>;

export const boardLayout = screen({});

/**
 * Where a planted flag unfolds, and where the scroll with the name of a completed bond (set of flags) opens, by view.
 * The bond's flags appear above the scroll, where they must not cover the list of bounty tiles.
 */
const FLAG_POSITIONS = [
  [0, -60],
  [330, 60],
  [0, 110],
  [-330, 60],
] as const;
const SCROLL_POSITIONS = [
  [0, 20],
  [180, 75],
  [0, 75],
  [-180, 75],
] as const;
const FLAG_SIZE = [120, 164] as const;
/**
 * Durations in seconds: how long a planted flag is shown, flies to its player, and raises their multiplier; how long
 * the scroll for a completed bond (set of flags) takes to open, and stays readable.
 */
const [FLAG_TIME, FLIGHT_TIME, COUNT_TIME] = [0.7, 0.25, 0.3];
const [OPEN_TIME, READ_TIME] = [0.45, 1.7];
const SCROLL_PICTURE = 'art://scroll-open';
const SCROLL_INK = '#43190F';

export const flagArt = (value: number): string => `art://tiles/tile-${ownFaces()?.[value] ?? value}`;

const createScroll = ({ name, times, flags }: Bond) =>
  group(
    { size: [600, 200] },
    {
      paper: image(SCROLL_PICTURE, { size: [600, 200] }),
      name: text(name, { at: [0, 24], fontSize: 52, weight: 900, color: SCROLL_INK }),
      times: text(`倍数x${times}`, { at: [0, -34], fontSize: 28, weight: 700, color: '#B02A1A' }),
      flags: autoLayout(
        { at: [0, 118], layout: { spacingX: 10 } },
        Object.fromEntries(flags.map((value, index) => [index, image(flagArt(value), { size: [62, 85] })])),
      ),
    },
  );

/**
 * Animates a planted flag (a tile that raises the player's multiplier), which flies to its player. If it completes a
 * bond (set of flags), a scroll with the bond's name opens.
 */
export class FlagBoard extends closesAfterHand(formOf(boardLayout)) {
  private get data(): bountyData {
    return tableData(bountyData);
  }

  override reload(): void {
    this.node.removeChildren();
  }

  /** Animates a planted flag and the bond that it may complete. Each of them raises the player's multiplier. */
  async show_data(planted: PlantedFlag): Promise<void> {
    const { opersite: site, ahanQiVal: flagValue, UpdateBei1: multiplierWithFlag } = planted;
    if (flagValue <= 0) return;

    // If this flag completes a bond, the scroll opens a second later. Its text must not appear without the paper.
    void preloadAssets(pictureAt(SCROLL_PICTURE)!);
    announce(`paival${flagValue}`);
    await this.playFlag(site, flagValue);
    await this.showMultiplier(planted, multiplierWithFlag);

    const { triggleId: completedBondId, UpdateBei2: multiplierWithBond } = planted;
    const bond = BONDS.find(({ id }) => id === completedBondId);
    if (!bond) return;

    announce(`jb${bond.id - 1}`);
    await this.playJBani(site, bond);
    await this.showMultiplier(planted, multiplierWithBond);
  }

  /** Unfolds a flag in front of the player, and lets it fly to them. */
  private async playFlag(site: Seat, value: number): Promise<void> {
    const position = FLAG_POSITIONS[mjTools.site_2_index(site)];
    const flag = buildNode(image(flagArt(value), { at: position, size: FLAG_SIZE }), 'flag', this.node);
    flag.setScale(0);
    tween(flag).to(0.25, { scale: 1.1 }, { ease: 'backOut' }).start();
    await this.wait(FLAG_TIME);

    await this.flyToPlayer(flag, site);
  }

  /** Updates the multiplier next to the player who has planted the flag. */
  private async showMultiplier({ opersite, zhanqiArr }: PlantedFlag, totalBei: number): Promise<void> {
    this.data.zhanqiInfo = zhanqiArr.map((flags, site) => (site === opersite ? { ...flags, totalBei } : flags));
    hub.uiManager.get_loaded_ui('UiGameUser')?.showMarks();
    await this.wait(COUNT_TIME);
  }

  /** Opens the scroll with the name of a completed bond. It comes from the player's portrait and returns there. */
  private async playJBani(site: Seat, bond: Bond): Promise<void> {
    const [x, y] = SCROLL_POSITIONS[mjTools.site_2_index(site)]!;
    const scroll = buildNode(createScroll(bond), 'scroll', this.node);
    scroll.setPosition(...portraitPosition(site)).setScale(0);
    tween(scroll).to(OPEN_TIME, { x, y, scale: 1 }, { ease: 'backOut' }).start();
    await this.wait(OPEN_TIME + READ_TIME);

    await this.flyToPlayer(scroll, site);
  }

  private async flyToPlayer(node: Node, site: Seat): Promise<void> {
    const [x, y] = portraitPosition(site);
    tween(node).to(FLIGHT_TIME, { x, y, scale: 0.1 }, { ease: 'quadIn' }).start();
    await this.wait(FLIGHT_TIME);
    node.destroy();
  }
}

const portraitPosition = (site: Seat): readonly [number, number] =>
  hub.uiManager.get_loaded_ui('UiGameUser')?.headPositionOf(mjTools.site_2_index(site)) ?? [0, 0];
