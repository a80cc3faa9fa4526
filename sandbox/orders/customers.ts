/**
 * Builds a list of sample customers through one helper. The single phone argument fills both
 * customerContact and phone, and the e-mail is derived from the name, in lower case with a dot for
 * each space.
 */
const customer = (
  customerName: string,
  countryOfOrigin: string,
  phone: string,
  kakaoTalk: number,
  flightNumber: string,
) => ({
  customerName,
  countryOfOrigin,
  customerContact: phone,
  phone,
  kakaoTalk,
  flightNumber,
  email: `${customerName.toLowerCase().replaceAll(' ', '.')}@mail.example`,
})

export const customers = [
  customer('CHEN MEILING', '中国', '8613800000101', 1, 'CA925'),
  customer('KIM MINJUN', '韩国', '821000000102', 5, 'KE703'),
  customer('LIN YUTING', '中国台湾', '886900000103', 3, 'BR198'),
  customer('OLIVIA BROWN', '澳大利亚', '+61400000104', 2, 'QF25'),
  customer('WONG KA HO', '中国香港', '85260000105', 2, 'CX504'),
  customer('SAITO HARUKA', '日本', '819000000106', 4, ''),
  customer('TAN WEI JIE', '新加坡', '6580000107', 6, 'SQ638'),
]
