import { app } from '../app.ts';
import { Component } from '../Component.ts';
import type { Stop } from '../clock.ts';

/** Base of components that adjust to the size of the screen, and do so again whenever it changes. */
export abstract class ScreenFitted extends Component {
  private stopListening: Stop = () => {};

  override onEnable(): void {
    this.align();
    this.stopListening = app.resized.on(() => this.align());
  }

  override onDisable(): void {
    this.stopListening();
  }

  abstract align(): void;
}
