import { Component } from '../Component.ts';
import type { Stop } from '../clock.ts';
import { openInput } from '../dom/inputElement.ts';
import { env } from '../env.ts';
import { registerClass } from '../registry.ts';
import { Signal } from '../Signal.ts';
import { listenTouch } from '../touch/listenTouch.ts';
import type { Label } from './Label.ts';

/**
 * A text field. A label shows its text; while the player types, the browser's own input field covers the label and
 * provides the keyboard, selection and input method.
 */
@registerClass('EditBox')
export class EditBox extends Component {
  readonly changed = new Signal<[text: string]>();
  readonly focused = new Signal<[on: boolean]>();
  /** Emitted when the field loses the focus, for example because the player has pressed Enter. */
  readonly ended = new Signal<[text: string]>();
  /** Emitted after `ended` if the player finished with Enter. */
  readonly entered = new Signal();
  label: Label | null = null;
  placeholder = '';
  maxLength = Number.POSITIVE_INFINITY;
  kind: 'text' | 'number' | 'password' | 'lines' = 'text';
  /** With `smsCode`, phones can fill in the code from a text message. A `quantity` is selected when its field opens. */
  purpose: 'smsCode' | 'quantity' | null = null;
  color = '#43190F';
  placeholderColor = '#8F6A4C';
  private currentText = '';
  private close: Stop | null = null;
  private stopListening: Stop = () => {};

  get text(): string {
    return this.currentText;
  }

  set text(text: string) {
    // Splitting the text into characters keeps emoji whole, which consist of two code units.
    const characters = [...`${text ?? ''}`];
    this.currentText = characters.slice(0, this.maxLength).join('');
    this.show();
  }

  get isFocused(): boolean {
    return this.close !== null;
  }

  override copiedFields(): Record<string, unknown> {
    return { ...super.copiedFields(), text: this.currentText };
  }

  override onLoad(): void {
    this.show();
  }

  override onEnable(): void {
    this.stopListening = listenTouch(this.node, { end: () => this.focus() });
  }

  override onDisable(): void {
    this.stopListening();
    this.blur();
  }

  /** Opens the browser's input field, so that the player can type. */
  focus(): void {
    if (this.close) return;
    this.close = env.browser ? openInput(this) : () => {};
    this.show();
    this.focused.emit(true);
  }

  /** Closes the browser's input field. */
  blur(): void {
    if (!this.close) return;

    const { close } = this;
    this.close = null;
    close();
    this.show();
    this.focused.emit(false);
    this.ended.emit(this.currentText);
  }

  /**
   * Sets the text to what the player has typed. Unlike setting `text`, this also emits `changed`. `rest` is the text after
   * the caret. It was there before, so if there are too many digits, those before the caret are cut off.
   */
  write(text: string, rest = ''): void {
    const previousText = this.currentText;
    if (this.kind === 'number') {
      const lastDigits = digitsOf(rest);
      this.text = digitsOf(text).slice(0, this.maxLength - lastDigits.length) + lastDigits;
    } else {
      this.text = text + rest;
    }

    if (this.currentText !== previousText) this.changed.emit(this.currentText);
  }

  /** Makes the label match the text. An empty field shows the placeholder, unless it is for a password. */
  private show(): void {
    if (!this.label) return;

    const maskedText = '•'.repeat([...this.currentText].length);
    this.label.text = this.kind === 'password' ? maskedText : this.currentText || this.placeholder;
    this.label.color = this.currentText ? this.color : this.placeholderColor;

    // Hides the label while the browser's input field is open; otherwise the text would show twice. The keyboard of a
    // mini-game has its field elsewhere.
    const isCovered = this.isFocused && env.browser && !env.miniGame;
    this.label.node.opacity = isCovered ? 0 : 255;
  }
}

/**
 * Returns the digits in a text. Chinese input methods also write wide ones, such as １２３. Copied phone numbers often
 * begin with the country code, which doesn't belong to the number.
 */
const digitsOf = (text: string): string => text.normalize('NFKC').replace('+86', '').replace(/\D/g, '');
