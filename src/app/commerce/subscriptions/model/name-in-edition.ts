/** What this edition calls a product. The service and the form say "Quilvo" in every edition. */
export const nameInEdition = (isMerrowin: boolean, name = 'Quilvo'): string =>
  isMerrowin && name === 'Quilvo' ? 'Merrowin' : name;
