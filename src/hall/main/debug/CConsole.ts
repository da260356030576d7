import { app } from '../../../engine/app.ts';
import { registerAssets } from '../../../engine/assets/assets.ts';
import { Component } from '../../../engine/Component.ts';
import type { Vec2 } from '../../../engine/math.ts';
import { registerClass } from '../../../engine/registry.ts';
import { listenTouch } from '../../../engine/touch/listenTouch.ts';
import type { Touch } from '../../../engine/touch/Touch.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { group, image, surface, text } from '../../../ui/kit/elements/basic.ts';
import { input } from '../../../ui/kit/elements/inputs.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { type Element, type FieldsOf, fieldsOf } from '../../../ui/kit/layout.ts';
import { solidColor } from '../../../ui/kit/skins/parts.ts';
import { CLogItem, logRow } from './CLogItem.ts';
import { runCommand } from './commands.ts';

/** Colors of a button in the debug console while the part that it controls is on or off. */
const ON_COLOR = '#53B02B';
const OFF_COLOR = '#B02B3E';

/** Creates a button of the debug console. Its color can be changed, unlike that of the usual buttons. */
function keyButton(label: string, at: readonly [number, number], color = '#5B4A86'): Element<'Sprite' | 'UITransform'> {
  return surface(
    solidColor('#ffffff'),
    { at, size: [104, 48], color },
    { text: text(label, { fontSize: 20, color: '#ffffff' }) },
  );
}

const uiConsole = group(
  { size: [700, 440] },
  {
    'body@': darkPanel(
      { size: [700, 440] },
      {
        'logView@ListView': list({ at: [-8, 0], size: [640, 290], item: logRow, gap: 2 }),
        'cmdInput@EditBox': input({ at: [-60, -182], size: [540, 50], placeholder: 'help' }),
        'OkBtn@Sprite': keyButton('执行', [272, -182], '#128562'),
      },
    ),
    'touchLayer@': image(solidColor('#000000', 0.4), { at: [0, 182], size: [680, 60] }),
    'ShowBtn@Sprite': keyButton('日志', [-280, 182]),
    'AutoScorllBtn@Sprite': keyButton('跟随', [-168, 182]),
    'ClearBtn@Sprite': keyButton('清空', [-56, 182]),
  },
);
registerAssets('prefab', { 'ui_console://uiConsole': uiConsole });

/** Panel of the debug console, with the log and an input for commands. */
@registerClass('CConsole')
export class CConsole extends Component {
  private parts!: FieldsOf<typeof uiConsole>;
  private _autoScrollView = true;
  private isStale = true;
  /** Position of the debug console when the developer began to drag it. */
  private dragStart: Vec2 = { x: 0, y: 0 };

  override onLoad(): void {
    this.parts = fieldsOf(this.node, uiConsole);

    const { ShowBtn, AutoScorllBtn, ClearBtn, OkBtn, touchLayer, logView } = this.parts;
    logView.setAdapterV2(hub.vConsole.memory, (node, _index, entry) => node.ensureComponent(CLogItem).setData(entry));
    UIEventListener.Get(ShowBtn.node).Click(() => this.onShowBtnClick());
    UIEventListener.Get(AutoScorllBtn.node).Click(() => this.onAutoScrollBtnClick());
    UIEventListener.Get(ClearBtn.node).Click(() => this.onClearBtnClick());
    UIEventListener.Get(OkBtn.node).Click(() => this.onOkBtnClick());
    listenTouch(touchLayer, {
      start: () => {
        this.dragStart = { x: this.node.x, y: this.node.y };
      },
      move: (touch) => this.drag(touch),
    });

    // Both are on by default. Switch them off, so that the panel starts collapsed and doesn't scroll automatically.
    this.onAutoScrollBtnClick();
    this.onShowBtnClick();
  }

  /** Updates the list of log lines in the next frame, because filling it may itself write log lines. */
  updateView(): void {
    this.isStale = true;
  }

  override update(): void {
    if (!this.isStale) return;
    this.isStale = false;
    const { logView } = this.parts;
    logView.notifyUpdate();
    if (this._autoScrollView) logView.scrollView?.scrollToBottom(0.1);
  }

  clearLog(): void {
    hub.vConsole.clearLog();
  }

  /** Collapses or expands the panel. */
  toggle(): void {
    const { body, ShowBtn } = this.parts;
    body.active = !body.active;
    ShowBtn.color = body.active ? ON_COLOR : OFF_COLOR;
  }

  onShowBtnClick(): void {
    this.toggle();
  }

  onAutoScrollBtnClick(): void {
    this._autoScrollView = !this._autoScrollView;
    this.parts.AutoScorllBtn.color = this._autoScrollView ? ON_COLOR : OFF_COLOR;
  }

  onClearBtnClick(): void {
    this.clearLog();
  }

  onOkBtnClick(): void {
    const { cmdInput } = this.parts;
    const command = cmdInput.text.trim();
    if (!command) return;

    cmdInput.text = '';
    console.info('执行命令:', command);

    try {
      console.info(runCommand(command));
    } catch (error) {
      const { message } = error as Error;
      console.error(command, message);
      cmdInput.placeholder = `命令执行异常:${message}`;
      cmdInput.text = '';
    }
  }

  private drag({ point, start }: Touch): void {
    const x = this.dragStart.x + point.x - start.x;
    const y = this.dragStart.y + point.y - start.y;
    const isOnScreen = Math.abs(x) <= app.size.width / 2 && Math.abs(y) <= app.size.height / 2;
    if (isOnScreen) this.node.setPosition(x, y);
  }
}
