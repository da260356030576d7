/** One tile handed to a tile row. */
export class PaiData {
  /** Marks wild and pizi tiles; the field is missing unless it was given. */
  declare paiflg?: number;

  constructor(
    public paiVal = 0,
    /** Seat. */
    public paiOwner = 0,
    /** Place in its row. */
    public paiIndex = 0,
    flag?: number,
  ) {
    if (flag !== undefined) this.paiflg = flag;
  }
}
