/*
 * Draws the player's own name, sex and portraits from `me()`, and sends each edit as a separate
 * request. A tap or a text entry leads to one of three change methods, which call `changeProfile`
 * with an `opt` that tells which field is meant. When a view is redrawn after a reply, it reads
 * `me()` again, so the window keeps no copy of the profile that could differ from it.
 */
import { successOrNull } from '../../../core/tools/replies.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { me } from '../../../services/player/me.ts';
import { ChangeOf } from '../../../services/player/UserService.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { group, image } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { input, tabs } from '../../../ui/kit/elements/inputs.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { nick } from '../../../ui/kit/elements/nick.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { changeProfile } from './changeOwn.ts';
import { headsFor, ownHeads } from './heads.ts';
import { DIALOG_RULES, NAME_LENGTH, nameError } from './nameRules.ts';

/**
 * Six cells of 128 with five gaps of 9 take 813, which just fits the list's width of 816. A larger
 * cell needs fewer columns or a wider list.
 */
const ITEM_SIZE = 128;
const headCell = group(
  { size: [ITEM_SIZE, ITEM_SIZE] },
  {
    ground: rowCard({ size: [ITEM_SIZE, ITEM_SIZE] }, {}),
    'select@': rowCard({ size: [ITEM_SIZE, ITEM_SIZE], state: 'chosen' }, {}),
    'head@Sprite': image(null, { size: [106, 106] }),
    'worn@': image('art://glyph-check', { at: [44, -44], size: [34, 34], color: '#128562' }),
  },
);

/**
 * The name line and the `rename` group share the height 184 and take turns being visible. The
 * input's left edge is at -230 - 10 - 160 = -400, which is also where the name starts.
 */
const layout = dialog(
  { size: [900, 600], title: '修改资料' },
  {
    nameLine: autoLayout(
      { at: [-400, 184], anchor: [0, 0.5], layout: { spacingX: 14 } },
      {
        'show_name@Label': nick(560, { fontSize: 30, weight: 700 }),
        'btn_rename@': roundBtn('art://glyph-edit', { size: [44, 44] }),
      },
    ),
    'rename@': group(
      { at: [-230, 184], hidden: true },
      {
        'edit_name@EditBox': input({ at: [-10, 0], size: [320, 54], maxLength: NAME_LENGTH, placeholder: '新的昵称' }),
        'btn_send@': btn('确定', { at: [216, 0], size: [112, 54] }),
      },
    ),
    'sex@ToggleContainer': tabs(['男', '女'], { at: [322, 184], tab: [72, 46], gap: 8 }),
    'root_heads@ListView': list({ at: [-6, -64], size: [816, 404], item: headCell, column: 6, gap: 9 }),
    'btn_close@': closeBtn(),
  },
);

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiHallChangeInfo: uiHallChangeInfo;
  }
}

/** Lets players choose a portrait, change their name and set their sex. */
@window('hall_profile://uiHallChangeInfo', layout)
export class uiHallChangeInfo extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.Get(this.btn_rename).Click(() => {
      this.edit_name.text = '';
      // The group with the input starts hidden, so it has to be shown before the input can take
      // the focus.
      this.showName(true);
      this.edit_name.focus();
    });

    UIEventListener.Get(this.btn_send).Click(() => void this.changeName());
    // Enter is passed on as a click on the send button, so both ways run the same check and
    // request.
    this.edit_name.entered.on(() => UIEventListener.Get(this.btn_send).click());
    // Tabs count from 0, the profile's values from 1: the first tab sends 1, the second sends 2.
    // `showSex` subtracts the 1 again.
    this.sex.chosen.on((_toggle, index) => void this.changeSex(index + 1));
  }

  override reload(): void {
    this.showName();
    this.showSex();

    // Sorted only when the window opens, so that the order stays the same while the player tries different portraits.
    const { head, third_head: externalHead } = me();
    const heads = headsFor(head, externalHead, ownHeads());
    this.root_heads.show('portraits', heads, (node, address) => this.showHead(node, address));
  }

  private showHead(node: Node, address: string): void {
    const parts = fieldsOf(node, headCell);
    const isInUse = address === me().head;
    parts.select.active = isInUse;
    parts.worn.active = isInUse;
    void hub.util_ui.setStatic(parts.head, { url: address }, null);
    UIEventListener.Get(node).Click(() => void this.changeHead(address));
  }

  private showName(isEditing = false): void {
    this.rename.active = isEditing;
    // The parent is the row that also holds the rename button, so the name and its button
    // disappear together while the input is shown.
    this.show_name.node.parent!.active = !isEditing;
    this.show_name.text = me().name;
  }

  private showSex(): void {
    // A normal choice would trigger the `chosen` handler, and merely opening the window would then
    // send a request.
    this.sex.chooseSilently(me().sex - 1);
  }

  private async changeHead(head: string): Promise<void> {
    const reply = await changeProfile({ opt: ChangeOf.HEAD, head });
    // Nothing has to be undone on failure, because a tap doesn't move the marks itself. They
    // follow `me().head` when a cell is drawn.
    if (!successOrNull(reply)) return;
    hub.UiToast.showToast('头像修改成功');
    if (this.node.active) this.root_heads.notifyUpdate();
  }

  private async changeName(): Promise<void> {
    const name = this.edit_name.text;
    const error = nameError(name, DIALOG_RULES);
    // A rejected name leaves the input open with its text, so the player can correct it. Nothing
    // has been sent yet.
    if (error) return hub.UiToast.showToast(error);
    const reply = await changeProfile({ opt: ChangeOf.NAME, name });
    if (successOrNull(reply)) hub.UiToast.showToast('修改个人信息成功');
    // Runs after a failed request too, which closes the input and shows the stored name. The
    // window may have been closed during the wait, hence the check.
    if (this.node.active) this.showName();
  }

  private async changeSex(sex: number): Promise<void> {
    const reply = await changeProfile({ opt: ChangeOf.SEX, sex });
    if (successOrNull(reply)) hub.UiToast.showToast('修改个人信息成功');
    // The tapped tab is already selected at this point. After a failure, this moves the selection
    // back to the stored value.
    if (this.node.active) this.showSex();
  }
}
