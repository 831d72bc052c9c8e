/** Where members can serve. */
export const MINISTRIES = [
  {
    id: 'media',
    name: 'Media',
    about: 'Video, screens, photography, design and the online presence of the church.',
  },
  {
    id: 'worship',
    name: 'Worship Team',
    about: 'Singers and instrumentalists who lead the church in praise and worship.',
  },
  {
    id: 'ushering',
    name: 'Ushering',
    about: 'Welcoming people, seating, order in the service and offering.',
  },
  { id: 'protocol', name: 'Protocol', about: 'Receiving and looking after ministers and guests.' },
  {
    id: 'prayer',
    name: 'Prayer and Intercession',
    about: 'Praying for the church, its leaders and its people.',
  },
  {
    id: 'evangelism',
    name: 'Evangelism and Outreach',
    about: 'Sharing the gospel on campus, in hostels and in the community.',
  },
  {
    id: 'followup',
    name: 'Follow-up and Discipleship',
    about: 'Helping new believers and first-time visitors settle and grow.',
  },
  {
    id: 'welfare',
    name: 'Welfare and Hospitality',
    about: 'Caring for members in need and looking after refreshments.',
  },
  {
    id: 'creative',
    name: 'Creative Arts',
    about: 'Dance, drama, spoken word and other creative presentations.',
  },
  { id: 'sound', name: 'Sound and Technical', about: 'Sound, lighting, instruments set-up and stage.' },
  {
    id: 'decor',
    name: 'Decor and Sanitation',
    about: 'Preparing, decorating and keeping the place of worship clean.',
  },
  {
    id: 'communities',
    name: 'Orvane Communities Leaders',
    about: 'Leading and hosting hostel fellowships during the week.',
  },
];
