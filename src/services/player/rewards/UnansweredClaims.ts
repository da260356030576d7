import type { Prop } from '../../../core/wire/Prop.ts';
import { hub } from '../../../hub.ts';

interface Claim {
  props: readonly Prop[];
  /** Whether it can be claimed still, by what the server said last. */
  isOpen(): boolean;
}

/** Rewards whose claim got no answer: what the server says next tells whether they came, and then they are shown. */
export class UnansweredClaims {
  private claims: Claim[] = [];

  add(...claims: Claim[]): void {
    this.claims.push(...claims);
  }

  /** It is known again what can be claimed. */
  settle(): void {
    const props = this.claims.filter(({ isOpen }) => !isOpen()).flatMap((claim) => claim.props);
    this.forget();
    if (props.length) hub.UiPropRewards.showProp({ props });
  }

  forget(): void {
    this.claims = [];
  }
}
