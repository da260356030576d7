import { D } from '../../../../core/config/D.ts';
import { ItemType } from '../../../../core/constants/items.ts';
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { Hall } from '../../../../core/wire/hallMessages.ts';
import { isPush } from '../../../../core/wire/pushes.ts';
import type { Node } from '../../../../engine/Node.ts';
import { Sprite } from '../../../../engine/widgets/Sprite.ts';
import { bestOffer, offerPrice, offersOf } from '../../../../hall/me/bag/wardrobe/dressOffers.ts';
import { hub } from '../../../../hub.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../../ui/forms/showForm.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../../ui/forms/UiFrmBase.ts';
import { clipped, image, setText, text } from '../../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../../ui/kit/elements/dialog.ts';
import { labelledCheck } from '../../../../ui/kit/elements/labelledCheck.ts';
import { badge, dot } from '../../../../ui/kit/elements/marks.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { rowCard } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { listRow } from '../../../../ui/kit/skins/panels.ts';
import { backPicture } from '../../../shared/pictures.ts';
import { c10ttlDressConfig, type DressRow } from '../../c10ttlDressConfig.ts';
import { BoardPreview } from './boardPreview.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlDress: c10ttlDress;
  }
}

declare module '../../../../core/events/Events.ts' {
  interface Events {
    on_bag_use_dressup: [];
  }
}

interface DressState {
  dress_id: number;
  dress_type: number;
  own_flag?: number;
  new_flag?: number;
}

/** A skin, and its state on the server. */
interface Entry {
  row: DressRow;
  state?: DressState;
}

const dressCell = rowCard(
  { size: [270, 100] },
  {
    'icon@Sprite': image(null, { at: [-92, 0], size: [52, 71] }),
    'name@Label': text('', { at: [-48, 18], anchor: [0, 0.5], fontSize: 26, weight: 900 }),
    'price@Label': text('', { at: [-48, -18], anchor: [0, 0.5], font: 'text', fontSize: 20, color: INK.second }),
    'red_point@': dot({ edge: { right: 6, top: 6 }, hidden: true }),
  },
);

const PREVIEW_SIZE = [700, 402] as const;

const layout = dialog(
  { size: [1100, 620], title: '牌桌装扮' },
  {
    'dresses@': autoLayout({ at: [-384, 214], anchor: [0.5, 1], layout: { kind: 'column', spacingY: 12 } }, {}),
    preview: clipped(
      { at: [152, 12], size: PREVIEW_SIZE },
      {
        'cloth@Sprite': image(null, { size: PREVIEW_SIZE }),
        'field@Sprite': image(null, { size: [587, 352], kind: 'nine' }),
      },
    ),
    'toggle_showback@Toggle': labelledCheck('预览整桌牌', { at: [-84, -232], on: true }),
    'btn_buy@': btn('', { at: [386, -232], size: [230, 68], font: 'text' }),
    'btn_use@': btn('使用', { at: [386, -232], size: [230, 68] }),
    'in_use@': badge('使用中', 'jade', { at: [386, -232], size: [150, 44] }),
    'btnClose@': closeBtn(),
  },
);

/** The skins for the board of the make-ten game. */
@window('ui_c10pages://c10ttlDress', layout)
export class c10ttlDress extends formOf(layout) {
  private board!: BoardPreview;
  private entries: Entry[] = [];
  private selectIndex = 0;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.board = new BoardPreview(this.cloth, this.field);
    this.toggle_showback.changed.on(() => this.draw());
    UIEventListener.Get(this.btn_use).Click(() => void this.use());
    UIEventListener.Get(this.btn_buy).Click(() => {
      const { dress_id } = this.chosen.row;
      showForm('uiBackpackBuyTips', dress_id, offersOf(dress_id));
    });
  }

  private get chosen(): Entry {
    return this.entries[this.selectIndex]!;
  }

  /**
   * Selects the equipped skin, which comes first. Until the server replies, the skins are shown as the bag knows them;
   * otherwise, those that the player owns would be offered for sale.
   */
  override reload(): void {
    this.selectIndex = 0;
    this.entries = sortedEntries([...hub.userBagManager.userDressMap.values()]);
    this.draw();
    void this.load();
  }

  private async load(): Promise<void> {
    const isCurrent = this.trackOpening();
    const response = await hub.userBagManager.getUserDressUp(0, 0);
    if (!response || !isCurrent()) return;

    // The order of the skins may change, so find the chosen one again.
    const { dress_id: chosenId } = this.chosen.row;
    this.entries = sortedEntries(response.data);
    this.on_Select(this.entries.findIndex(({ row }) => row.dress_id === chosenId));
  }

  override renew(): void {
    void this.load();
  }

  private draw(): void {
    repeat(this.dresses, dressCell, this.entries, (node, entry, index) => this.showEntry(node, entry, index));

    const { row, state } = this.chosen;
    this.board.show(row, this.toggle_showback.isChecked);

    // The player can buy the chosen skin, equip it, or has equipped it already.
    const isOwned = isDressOwned(row, state);
    const isEquipped = row === c10ttlDressConfig.own();
    this.btn_buy.active = !isOwned;
    this.btn_use.active = isOwned && !isEquipped;
    this.in_use.active = isEquipped;
    setText(this.btn_buy, priceText(row.dress_id));
  }

  private showEntry(node: Node, { row, state }: Entry, index: number): void {
    const { icon, name, price, red_point } = fieldsOf(node, dressCell);
    const dress = D.itemDress[row.dress_id];
    // Not every server has all the skins that the client can draw.
    node.active = !!dress;
    if (!dress) return;

    node.component(Sprite)!.picture = listRow(index === this.selectIndex ? 'chosen' : 'plain');
    icon.picture = backPicture(row.back);
    name.text = dress.dressName ?? dress.dressAlias ?? '';
    price.text = isDressOwned(row, state) ? '已拥有' : priceText(row.dress_id);
    red_point.active = state?.new_flag === 1;
    UIEventListener.Get(node).Click(() => this.on_Select(index));
  }

  private on_Select(index: number): void {
    this.selectIndex = index;

    const { state } = this.chosen;
    if (state?.new_flag === 1) {
      // `lookAtDress` must run first: it only lowers the red dot's count for new skins, and `state` may be the same object
      // that it checks.
      void hub.userBagManager.lookAtDress(state.dress_id);
      state.new_flag = 0;
    }

    this.draw();
  }

  private async use(): Promise<void> {
    const { state } = this.chosen;
    if (!state) return;

    const isCurrent = this.trackOpening();
    const response = await hub.userBagManager.useDress({ equip_type: state.dress_type, equip_id: state.dress_id });
    if (!response) return;

    eventMananger.sendEvent(EventName.on_bag_use_dressup);
    if (!isCurrent()) return;

    hub.UiToast.showToast('使用成功');
    this.draw();
  }

  /** Redraws the page, because the popup that presents a new skin can also equip it. */
  @listen_method(EventName.on_user_dress_changed)
  on_user_dress_changed(): void {
    if (this.node.active) this.draw();
  }

  /** Reloads the skins after one was bought here or received as a reward. */
  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: unknown): void {
    if (!isPush(Hall.rewardReceived, id, message) || !this.node.active) return;

    const hasNewDress = message.data?.some(({ prop_id }) => D.itemList[prop_id]?.itemType === ItemType.DRESS);
    if (hasNewDress) void this.load();
  }
}

/** Whether the player owns the skin. The equipped one always counts as owned. */
const isDressOwned = (row: DressRow, state?: DressState): boolean =>
  state?.own_flag === 1 || row === c10ttlDressConfig.own();

function priceText(dressId: number): string {
  const offer = bestOffer(offersOf(dressId));
  if (!offer) return '未拥有';
  const { words, icon } = offerPrice(offer, D.itemDress[dressId]);
  return icon ? `${words}${D.itemList[offer.currency]?.itemName ?? ''}` : words;
}

/** Returns all skins with their states: first the equipped one, then the others by ID. */
function sortedEntries(states: readonly DressState[]): Entry[] {
  const equipped = c10ttlDressConfig.own();
  const others = c10ttlDressConfig.all().filter((row) => row !== equipped);
  others.sort((a, b) => a.dress_id - b.dress_id);

  return [equipped, ...others].map((row) => ({
    row,
    state: states.find(({ dress_id }) => dress_id === row.dress_id),
  }));
}
