/** How servers, menus and links name the products. */
export const productCode = {
  workorder: 'P0201',
  securityCheck: 'P0202',
  meterRead: 'P0203',
  patrol: 'P0204',
  inspection: 'P0206',
  engineering: 'P0208',
  /** Of the server before today's work orders. */
  oldWorkorder: 'P0209',
}
