/** A recorded voice that reads questions. */
export interface Voice {
  /** Its id in the addresses of the clips. */
  name: string;
  label: string;
  locale: string;
  /** It reads for whoever has chosen none. */
  isDefault: boolean;
}
