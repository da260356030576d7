import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { DeskState } from '../../../core/state/DeskState.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import type { Balance } from '../../../table/coins/balances.ts';
import { atSeat } from '../../../table/screens/SeatPlace.ts';
import { UiGameUser } from '../../../table/screens/UiGameUser.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { image, rich, screen } from '../../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { itemPicture } from '../../offers/showItem.ts';
import { heldItems } from '../heldItems.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiGameBgbjgUser: uiGameBgbjgUser;
  }
}

const layout = screen({
  // The player's melds are next to the panel, and their badges below it. The column of items has to fit in between the
  // badges and the tiles of the player on the left.
  above: atSeat(0, {
    'items@': autoLayout({ at: [62, 40], size: [200, 0], anchor: [1, 0], layout: { kind: 'column', spacingY: 0 } }, {}),
  }),
});

const ICON_SIZE = [22, 22] as const;

/**
 * Player panels at a battle room's table. They also show the cards that players have chosen for the hand, and the
 * player's own items that take effect automatically.
 */
@window('ui_bgbjg://uiGameBgbjgUser', layout)
export class uiGameBgbjgUser extends UiGameUser {
  declare private readonly items: Node;
  private shownItemsKey = '';

  override init(node: Node): void {
    super.init(node);
    this.stopOnDestroy(eventMananger.AddListener(EventName.on_change_songjing, () => this.onCoins()));
  }

  override showMarks(): void {
    super.showMarks();
    this.updateMyItemInfo();
  }

  /** Dims a player without coins as soon as the coins are gone, not only with the next message. */
  override async onBalances(newBalances?: Balance[]): Promise<void> {
    await super.onBalances(newBalances);
    if (this.isValid) this.showMarks();
  }

  /** Items can also be bought between two hands, so the list is updated then, too. */
  override on_deal_hallmsg(id: number, message: unknown): void {
    super.on_deal_hallmsg(id, message);
    if (id === Hall.battleItemsChanged.id) this.updateMyItemInfo();
  }

  /** The player can also buy coins while waiting for others. During a hand the table keeps count of them. */
  private onCoins(): void {
    if (globalData.deskStateType !== DeskState.none) return;
    void this.onBalances([{ uid: globalData.myUid, cur_score: hub.userBagManager.getMySongJingCount() }]);
  }

  /** Lists the player's own items that take effect automatically. Does nothing if the list is up to date. */
  updateMyItemInfo(): void {
    const activeItems = heldItems(hub.GameModel.role.getBackpackList().data);
    const itemsKey = JSON.stringify(activeItems);
    if (itemsKey === this.shownItemsKey) return;

    this.shownItemsKey = itemsKey;
    this.items.removeChildren();

    for (const { id, caption, left, unit } of activeItems) {
      const words = `<color=#d0ecf1>${caption}<color=#fffa6f>${left}</color>${unit}</color>`;
      const row = {
        icon: image(itemPicture(id), { size: ICON_SIZE }),
        words: rich(words, { fontSize: 18, weight: 700, outline: '#12071F', outlineWidth: 5 }),
      };
      buildNode(autoLayout({ size: [0, 18], anchor: [1, 0.5], layout: { spacingX: 4 } }, row), String(id), this.items);
    }
  }
}
