/** An item and its quantity. Some features set the quantity to a text that they have formatted themselves. */
export interface Prop {
  prop_id: number;
  prop_num: number | string;
}
