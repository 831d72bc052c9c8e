import { setting } from '#/core/settings';

/** Where gifts to the church go. */
export const GIVING = {
  intro: 'Thank you for giving to the work of Halvo Orvane. Every gift supports the ministry.',
  mobileMoney: [
    {
      key: 'mtn',
      label: 'MTN Mobile Money',
      name: setting('MTN_NAME', process.env.EXPO_PUBLIC_MTN_NAME),
      number: setting('MTN_NUMBER', process.env.EXPO_PUBLIC_MTN_NUMBER),
      dial: '*165#',
      colors: ['#FFCB05', '#FFB300'],
      ink: '#0B2A5B',
    },
    {
      key: 'airtel',
      label: 'Airtel Money',
      name: setting('AIRTEL_NAME', process.env.EXPO_PUBLIC_AIRTEL_NAME),
      number: setting('AIRTEL_NUMBER', process.env.EXPO_PUBLIC_AIRTEL_NUMBER),
      dial: '*185#',
      colors: ['#ED1C24', '#B3121A'],
      ink: '#FFFFFF',
    },
  ].filter(({ number }) => number),
  bank: {
    bank: setting('BANK_NAME', process.env.EXPO_PUBLIC_BANK_NAME),
    accountName: 'Halvo Orvane Fellowship',
    accountNumber: setting('BANK_ACCOUNT', process.env.EXPO_PUBLIC_BANK_ACCOUNT),
    swift: setting('BANK_SWIFT', process.env.EXPO_PUBLIC_BANK_SWIFT),
  },
};

/** Whether the church has named anywhere to send a gift outside the app. */
export const givesDirectly = GIVING.mobileMoney.length > 0 || GIVING.bank.accountNumber !== '';
