import { tableData } from '../../../core/state/openTable.ts';
import { tween } from '../../../engine/tween.ts';
import { hub } from '../../../hub.ts';
import { revealLayout, type TileReveal, tileReveal } from '../../../table/families/tileReveal.ts';
import { showFlatTile } from '../../../table/screens/flatTiles.ts';
import { MARKS } from '../../../table/tiles/looks.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { colorBackdrop, rich, screen, text } from '../../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../../ui/kit/elements/tiles.ts';
import { buildNode, type FieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { bountyData, type SentTile } from './bountyData.ts';
import { getShowPaiVal } from './redFives.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uigamexsPai: BountyTiles;
  }
}

const TILE_WIDTH = 32;
const TILE_GAP = 3;
/** Distance from the start of the title to the first tile. */
const TITLE_WIDTH = 60;

/** The list of bounty tiles is placed at the far side of the table, where no player sits. */
export const bountyLayout = screen({
  'background@': colorBackdrop('#12071F', 0.6, { hidden: true }),
  'laiziLeft@': darkPanel(
    { at: [0, 286], size: [520, 92], hidden: true },
    {
      'title@': text('悬赏', { at: [0, 16], anchor: [0, 0.5], fontSize: 24, weight: 900, color: INK.sum }),
      'pailist1@': autoLayout({ at: [0, 16], anchor: [0, 0.5], layout: { spacingX: TILE_GAP } }, {}),
      'txt_info@RichText': rich('', { at: [0, -30], fontSize: 18, color: INK.cream }),
    },
  ),
  reveal: revealLayout,
});

/** How long a new bounty tile takes to fly to the list of bounty tiles, in seconds. */
const FLIGHT_SECONDS = 0.4;

const Reveal = tileReveal({
  staysOpen: true,
  lastTileSeconds: 0.6,
  tileWidth: 104,
  tilesPerLine: 6,
  caption: () => '悬赏牌',
});
const Base = Reveal as new () => TileReveal & FieldsOf<typeof bountyLayout>;

/**
 * Shows the bounty tiles, each of which doubles a win. New ones are turned over and join the list; the player's current
 * multiplier is shown below.
 */
export class BountyTiles extends Base {
  private shownMultiplier = 0;

  private get data(): bountyData {
    return tableData(bountyData);
  }

  /** Turns over new bounty tiles in the middle of the table, from where they fly to the list. */
  async showXspai(isWon: boolean, tiles: readonly SentTile[]): Promise<void> {
    this.background.active = isWon;
    this.box.active = true;
    this.box.setPosition(0, 30).setScale(1);
    hub.AudioHelper.Self?.playClip(isWon ? AudioName.eff_hu_liuguang : AudioName.oper_show);
    await this.reveal(tiles.map(({ paiVal, paiflg }) => ({ value: getShowPaiVal(paiVal, paiflg) })));
    if (isWon) await this.wait(1);

    // The tiles fly behind the caption, which would cover them.
    this.caption.text = '';
    const { x, y } = this.laiziLeft;
    tween(this.box).to(FLIGHT_SECONDS, { x, y, scale: 0.2 }, { ease: 'quadIn' }).start();
    await this.wait(FLIGHT_SECONDS);

    this.hideHuShowXSpai();
    hub.AudioHelper.Self?.playClip(AudioName.oper_effect);
  }

  /** Hides the tiles in the middle of the table. */
  hideHuShowXSpai(): void {
    this.background.active = this.box.active = false;
    this.caption.text = '';
  }

  /** Shows the list of bounty tiles. */
  showXsPai_rec(): void {
    const bounties = this.data.xuanshangl_pai;
    this.laiziLeft.active = true;
    this.pailist1.removeChildren();

    for (const { paiVal } of bounties) {
      const tile = buildNode(flatTile(TILE_WIDTH), 'tile', this.pailist1);
      showFlatTile(tile, paiVal);
      // Golden, like the same tiles on the table. Their mark would cover too much of such a small face.
      tile.tint = MARKS.bounty.tint!;
    }

    // Title and tiles are centered together.
    const tilesWidth = bounties.length * (TILE_WIDTH + TILE_GAP) - TILE_GAP;
    this.title.x = -(TITLE_WIDTH + tilesWidth) / 2;
    this.pailist1.x = this.title.x + TITLE_WIDTH;
    this.showbeiNum(this.data.updateXSNum());
  }

  showbeiNum(multiplier: number): void {
    this.shownMultiplier = multiplier;
    const highlight = (words: string) => `<color=#fff260>${words}</color>`;
    this.txt_info.text = `每张悬赏牌${highlight('倍数×2')}  当前倍数${highlight(`×${Math.max(1, multiplier)}`)}`;
  }

  /** Keeps the multiplier up to date, because any tile that the player draws or gives away may change it. */
  override update(): void {
    if (!this.laiziLeft.active) return;
    const multiplier = this.data.updateXSNum();
    if (multiplier !== this.shownMultiplier) this.showbeiNum(multiplier);
  }

  override reload(): void {
    this.hideHuShowXSpai();
  }

  override onPlayHideEnd(): void {
    this.laiziLeft.active = false;
  }
}
