const patterns: Record<string, string> = {
  date: 'YYYY-MM-DD',
  time: 'HH:mm',
  'year-month': 'YYYY-MM',
  datetime: 'YYYY-MM-DD HH:mm',
  datetime2: 'YYYY-MM-DD HH:mm:ss',
  year: 'YYYY',
}

/** The form in which a time of this kind is shown, kept and sent. An unknown kind is a date. */
export const timePattern = (timeType?: string) => patterns[timeType ?? 'date'] ?? patterns.date
