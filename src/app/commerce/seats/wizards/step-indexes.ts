/** Index of each step in the wizard. Only a new buyer has the two steps that are -1 otherwise. */
export const seatPurchaseStepIndexes = (signup: boolean) =>
  signup
    ? { COUNTRY: 0, SEATS: 1, ACCOUNT: 2, ADDRESS: 3, PAYMENT: 4, CONFIRMATION: 5 }
    : { COUNTRY: -1, SEATS: 0, ACCOUNT: -1, ADDRESS: 1, PAYMENT: 2, CONFIRMATION: 3 };
