/*
 * Collects the contact details of a finalist and sends them to the server by using up the item
 * that stands for the place. Opening the form stores the item's id and clears the phone fields and
 * the age, while the name and sex stay until the account changes. Submitting checks the input,
 * uses one item with the details attached, and on success moves on to the backpack. Giving up just
 * closes the form after a question, and the item isn't used.
 */
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { OneAtATime } from '../../../core/tools/OneAtATime.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { showQuestion } from '../../../net/questions.ts';
import { showItemIcon } from '../../../services/player/showItemIcon.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { input, tabs } from '../../../ui/kit/elements/inputs.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { phoneFields } from '../../widgets/PhoneFields.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uimatchtelinfo: uimatchtelinfo;
  }
}

/**
 * The chosen tab's index is looked up in these arrays on submitting, so the tabs and the values
 * sent can't differ.
 */
const SEXES = ['男', '女'];
const AGES = ['18-25岁', '26-35岁', '36-45岁', '46-59岁', '60岁以上'];
const toast = (words: string) => hub.UiToast.showToast(words, 1.5);

const caption = (words: string, y: number) =>
  text(words, { at: [-368, y], anchor: [0, 0.5], fontSize: 24, color: INK.second });

const layout = dialog(
  { size: [860, 640], title: '决赛选手信息', staysOpen: true },
  {
    'titleSpr@Sprite': image(null, { at: [330, 130], size: [110, 110] }),
    nameCaption: caption('姓名', 170),
    'nameEdit@EditBox': input({ at: [-28, 170], size: [520, 56], placeholder: '请输入真实姓名', maxLength: 20 }),
    sexCaption: caption('性别', 100),
    'sexToggleContainer@ToggleContainer': tabs(SEXES, { at: [-176, 100], tab: [104, 50], chosen: -1 }),
    ageCaption: caption('年龄段', 34),
    'ageLayout@ToggleContainer': tabs(AGES, { at: [58, 34], tab: [132, 50], gap: 8, chosen: -1 }),
    phoneCaption: caption('手机号', -40),
    'phone@PhoneFields': phoneFields({ at: [-28, -80] }),
    'btnGiveUp@': btn('放弃资格', { at: [-150, -228], size: [230, 70], color: 'jade' }),
    'btnOK@': btn('提交', { at: [150, -228], size: [230, 70] }),
    'btnClose@': closeBtn(),
  },
);

/** Form for the contact details of players who have won a place in a televised final. */
@window('hall_match://uimatchtelinfo', layout)
export class uimatchtelinfo extends formOf(layout) {
  private _propId = 0;
  /**
   * Submissions go through this one object, because each of them uses up an item.
   */
  private readonly requests = new OneAtATime();

  override init(node: Node): void {
    super.init(node);
    // The phone fields don't know the server; they hand a request for a code to this function.
    this.phone.send = (...args) => void hub.matchManager.requestSMS(...args);
    UIEventListener.Get(this.btnOK).Click(() => void this.submit());
    UIEventListener.Get(this.btnGiveUp).Click(() =>
      showQuestion({ message: '您确定放弃影视决赛资格吗？', ok: '确定', cancel: '取消' }, () => this.hide()),
    );
  }

  /**
   * Runs with the id of the item for which the form is opened. The index -1 leaves no age chosen.
   */
  override reload(itemId: number): void {
    this._propId = itemId;
    this.phone.clear();
    this.ageLayout.chooseSilently(-1);
    void showItemIcon(this.titleSpr, itemId);
  }

  /** Clears the personal details when the account changes, because the new account belongs to another person. */
  @listen_method(EventName.on_account_change)
  forget(): void {
    this.nameEdit.text = '';
    this.sexToggleContainer.chooseSilently(-1);
  }

  /**
   * Checks the phone, the name and the age in this order. The first fault is shown as a toast and
   * nothing is sent.
   */
  private async submit(): Promise<void> {
    const { tel, code: tel_code, fault } = this.phone;
    if (fault) return toast(fault);

    const userName = this.nameEdit.text.trim();
    if (!userName) return toast('姓名不能为空');

    // Without a choice the index is -1, which gives undefined and so counts as missing.
    const age = AGES[this.ageLayout.current];
    if (!age) return toast('请选择年龄段');

    // The sex is optional.
    const sex = SEXES[this.sexToggleContainer.current] ?? '';
    const { province, city, area } = globalData.ip_info;
    // Copied once, so that the details and the item used agree even if the form is opened for
    // another item meanwhile.
    const prop_id = this._propId;
    const contact = { userName, tel, tel_code, sex, age, prop_id, area_info: province + city + area };

    const send = () => hub.userBagManager.propUse([{ prop_id, prop_num: 1 }], tel, JSON.stringify(contact));
    const isUsed = await this.requests.run(send);
    // The form stays open with its input, so the player can submit again.
    if (!isUsed) return;

    toast('使用成功');
    this.hide();
    showForm('uiBackpack');
  }
}
