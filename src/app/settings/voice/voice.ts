/** A recorded voice that reads questions. */
export interface Voice {
  /** The voice's id in the addresses of its clips. */
  name: string;
  label: string;
  locale: string;
  /** True for the voice that reads to users who have chosen none. */
  isDefault: boolean;
}
