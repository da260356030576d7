import { app } from '../app.ts';
import { Component } from '../Component.ts';
import type { Stop } from '../clock.ts';

/** Takes its measures from the screen, and anew whenever that changes. */
export abstract class Fitting extends Component {
  private deaf: Stop = () => {};

  override onEnable(): void {
    this.align();
    this.deaf = app.resized.on(() => this.align());
  }

  override onDisable(): void {
    this.deaf();
  }

  abstract align(): void;
}
