import { mjDataBase } from '../../table/client/mjDataBase.ts';

export class maipaimjData extends mjDataBase {
  /** A win is being shown. */
  huing = false;
  override hava_dachulztip = false;
  override readonly discardLines = { line: 10, lines: 2 };

  override init(): void {
    super.init(1);
    this.huing = false;
  }
}
