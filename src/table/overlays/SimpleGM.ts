/*
 * Lets a tester put together a list of tiles and send it to the server as the next draws. A click
 * in the upper grid appends to `chosen`, and the lower grid is redrawn from that list after every
 * change, where a click takes a tile out again. Sending and clearing share one method, which works
 * only while a hand is being played and empties the list afterwards.
 */
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient } from '../../core/state/openTable.ts';
import type { Node } from '../../engine/Node.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen, text } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { mjClientBase } from '../client/mjClientBase.ts';
import { requests } from '../protocol/requests.ts';
import { showFlatTile } from '../screens/flatTiles.ts';
import { ownFaces } from '../table.ts';
import { FACE_VALUES } from '../tileFaces.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    SimpleGM: SimpleGM;
  }
}

/**
 * Sent without arguments, and only by the close button; hiding the window after sending doesn't
 * trigger it.
 */
declare module '../../core/events/Events.ts' {
  interface Events {
    on_gm_hide: [];
  }
}

const TILE_WIDTH = 44;
const gridLayout = { kind: 'grid', spacingX: 6, spacingY: 8, fit: false } as const;

const layout = screen({
  'root@': darkPanel(
    { at: [0, 30], size: [900, 480] },
    {
      title: text('做牌：接下来依次摸到', { at: [0, 212], fontSize: 24, color: INK.cream }),
      'allpai_root@': autoLayout({ at: [0, 70], size: [860, 250], layout: gridLayout }, {}),
      'selectpai_root@': autoLayout({ at: [0, -110], size: [860, 70], layout: gridLayout }, {}),
      'btn_send@': btn('发送', { at: [-200, -196], size: [170, 60] }),
      'btn_clear@': btn('清除', { at: [0, -196], size: [170, 60], color: 'paper' }),
      'btn_close@': btn('关闭', { at: [200, -196], size: [170, 60], color: 'paper' }),
    },
  ),
});

/**
 * A game's wall can contain tiles with values up to `LAST_WALL_VALUE` and those in `MORE_WALL_VALUES`. All other values
 * are only alternative pictures of other tiles.
 */
const LAST_WALL_VALUE = 67;
const MORE_WALL_VALUES = [81, 82, 83];

/**
 * Returns the values of the tiles that testers can choose: the common ones and those that only the current game has.
 */
function tilesOfGame(): Set<number> {
  // Object keys are strings, so they are converted before the comparisons below. A game without
  // faces of its own adds nothing to the common tiles.
  const valuesWithOwnFace = Object.keys(ownFaces() ?? {}).map(Number);
  // For example, 67 and 82 are kept, but 68 and 84 are dropped as mere pictures.
  const ownWallValues = valuesWithOwnFace.filter(
    (value) => value <= LAST_WALL_VALUE || MORE_WALL_VALUES.includes(value),
  );
  // The set drops values that are in both lists, so no tile is offered twice. The common tiles
  // come first.
  return new Set([...FACE_VALUES, ...ownWallValues]);
}

/** Window for testers, in which they choose the tiles that they draw next. */
@window('ui_game_base://SimpleGM', layout)
export class SimpleGM extends formOf(layout) {
  /**
   * In the order of the clicks, which is also the order sent. The same value may occur several
   * times.
   */
  private chosen: number[] = [];

  override init(node: Node): void {
    super.init(node);
    // The choice is built once, from the faces that the game has at this moment.
    for (const value of tilesOfGame()) this.addTile(this.allpai_root, value, () => this.choose(value));
    UIEventListener.Get(this.btn_send).Click(() => this.send({ isClear: false }));
    UIEventListener.Get(this.btn_clear).Click(() => this.send({ isClear: true }));
    UIEventListener.Get(this.btn_close).Click(() => {
      eventMananger.sendEvent(EventName.on_gm_hide);
      this.hide();
    });
  }

  private addTile(parent: Node, value: number, onClick: () => void): void {
    const tile = buildNode(flatTile(TILE_WIDTH), `${value}`, parent);
    showFlatTile(tile, value);
    tile.addComponent(Button);
    UIEventListener.Get(tile).Click(onClick);
  }

  private choose(value: number): void {
    this.chosen.push(value);
    this.showChosen();
  }

  /**
   * Rebuilds the whole row, because each click handler remembers its tile's index. If the second
   * of three tiles were removed without this, the third one's handler would still splice index 2,
   * where nothing is left.
   */
  private showChosen(): void {
    this.selectpai_root.removeChildren();

    for (const [index, value] of this.chosen.entries()) {
      this.addTile(this.selectpai_root, value, () => {
        this.chosen.splice(index, 1);
        this.showChosen();
      });
    }
  }

  /**
   * Sends the chosen tiles to the server. With `isClear`, the server instead forgets the tiles that were sent before.
   */
  private send({ isClear }: { isClear: boolean }): void {
    // Returns before anything is changed, so the chosen tiles are kept for another try.
    if (globalData.deskStateType !== DeskState.playing) {
      hub.UiToast.showToast('行牌中才能使用');
      return;
    }

    const paiData = isClear ? [] : this.chosen;
    const client = tableClient(mjClientBase);

    client.sendRequest(requests.PRESET_TILES, { pSite: globalData.mySite, isClear: Number(isClear), paiData });
    // Assigns a new array instead of emptying the old one, which the request was given as
    // `paiData`.
    this.chosen = [];
    this.showChosen();
    hub.UiToast.showToast(isClear ? '已清除做牌~' : '已发送做牌~');
    // After clearing, the window stays open for a new choice.
    if (!isClear) this.hide();
  }
}
