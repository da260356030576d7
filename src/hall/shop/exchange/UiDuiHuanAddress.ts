import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { OneAtATime } from '../../../core/tools/OneAtATime.ts';
import type { DefaultAddr } from '../../../core/wire/hall/exchange.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn, plateTextStyle } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { input } from '../../../ui/kit/elements/inputs.ts';
import { textArea } from '../../../ui/kit/elements/textArea.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { areaFieldsAt } from './AreaFields.ts';
import { phoneProblem } from './phoneProblem.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiDuiHuanAddress: UiDuiHuanAddress;
  }
}

/** The prize to exchange and send to the address. Without one, the address is only saved. */
interface Prize {
  prize_id: number;
}

const caption = (content: string, y: number) =>
  text(content, { at: [-370, y], anchor: [0, 0.5], fontSize: 24, color: INK.second });

const layout = dialog(
  { size: [840, 600], title: '收货地址', staysOpen: true },
  {
    nameCaption: caption('收货人', 168),
    'nameEditbox@EditBox': input({ at: [36, 168], size: [560, 58], placeholder: '请输入收货人姓名', maxLength: 20 }),
    phoneCaption: caption('手机号', 96),
    'phoneEditbox@EditBox': input({
      at: [36, 96],
      size: [560, 58],
      placeholder: '请输入手机号',
      kind: 'number',
      maxLength: 11,
    }),
    areaCaption: caption('所在地区', 24),
    detailCaption: caption('详细地址', -66),
    'detailEditbox@EditBox': textArea({
      at: [36, -76],
      size: [560, 106],
      placeholder: '街道、小区、楼栋与门牌号',
      maxLength: 100,
    }),
    'saveBtn@': btn(
      '',
      { at: [0, -218], size: [260, 74] },
      { 'btnLabel@Label': text('', { ...plateTextStyle('gold', 34), at: [0, 3] }) },
    ),
    'btn_back@': closeBtn(),
    // The fields for the area come last, so that their lists open in front of the fields below.
    'areas@AreaFields': areaFieldsAt({ at: [-154, 24] }),
  },
);

const toast = (content: string) => hub.UiToast.showToast(content);

/** Form for the address that prizes are sent to. If opened for a prize, its button exchanges that prize. */
@window('hall_exchange://UiDuiHuanAddress', layout)
export class UiDuiHuanAddress extends formOf(layout) {
  private prize: Prize | null = null;
  private item: { itemId: number } | null = null;
  private readonly requests = new OneAtATime();

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.Get(this.saveBtn).Click(() => void this.save(), AudioName.btnclose);
  }

  override reload(prize: Prize | null = null, item: { itemId: number } | null = null): void {
    this.setData(prize, item);
    void this.loadAddress();
  }

  setData(prize: Prize | null = null, item: { itemId: number } | null = null): void {
    this.prize = prize;
    this.item = item;
    this.btnLabel.text = prize || item ? '确认兑换' : '保存';
  }

  /** Clears the form, so that the next account doesn't see this player's address. */
  @listen_method(EventName.on_account_change)
  forget(): void {
    this.showAddress({ name: '', phone: 0, location: '', address: '' });
  }

  @listen_method(EventName.duihuan_address_close)
  close_address(): void {
    if (this.node.active) this.hide();
  }

  /**
   * Fills in the saved address. If there is none, the fields keep what the player typed. Only the area is filled in later,
   * when all areas have loaded, because the player may already be typing then.
   */
  private async loadAddress(): Promise<void> {
    const { default_addr } = hub.duihuanManager;
    if (default_addr) this.showAddress(default_addr);

    const isCurrent = this.trackOpening();
    await hub.mapManager.init();
    if (isCurrent() && default_addr) this.areas.location = default_addr.location;
  }

  private showAddress({ name, phone, location, address }: DefaultAddr): void {
    this.nameEditbox.text = name;
    this.phoneEditbox.text = phone ? `${phone}` : '';
    this.detailEditbox.text = address;
    this.areas.location = location;
  }

  private get errorText(): string {
    if (!this.nameEditbox.text.trim()) return '请输入收货人姓名';
    const phone = phoneProblem(this.phoneEditbox.text);
    if (phone) return phone;
    if (!this.detailEditbox.text.trim()) return '请输入详细地址';
    return this.areas.isComplete ? '' : '请完善所在地区';
  }

  private async save(): Promise<void> {
    const { errorText } = this;
    if (errorText) return toast(errorText);

    const address = {
      name: this.nameEditbox.text.trim(),
      phone: Number(this.phoneEditbox.text),
      location: this.areas.location,
      address: this.detailEditbox.text.trim(),
    };
    await this.requests.run(() => this.send(address));
  }

  /**
   * Exchanges the prize and has it sent to this address, or only saves the address if there is no prize. After an
   * exchange, `opDuihuan` closes the form.
   */
  private async send(address: DefaultAddr): Promise<void> {
    const { prize, item } = this;
    if (prize || item) return hub.duihuanManager.opDuihuan(address, prize, item);

    const isCurrent = this.trackOpening();
    const isSaved = await hub.duihuanManager.saveAddress(address);
    if (!isSaved) return toast('地址保存失败，请稍后再试');

    toast('恭喜您上传收货地址成功！');
    if (isCurrent()) this.hide();
  }
}
