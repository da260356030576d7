import { globalData } from '../../core/state/GlobalData.ts';
import { uigamegoldscore } from '../../table/screens/uigamegoldscore.ts';
import { greatSign } from './greatSign.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGameshennbzhuType: HuName;
  }
}

/** Announces the pattern of the player's winning hand if there is special lettering for it. */
export class HuName extends uigamegoldscore {
  async show_hutype({ huNames }: { huNames: readonly string[] }): Promise<void> {
    const name = huNames[globalData.mySite]?.trim();
    if (name && greatSign(name)) await this.announceName(name, true);
    this.hide();
  }
}
