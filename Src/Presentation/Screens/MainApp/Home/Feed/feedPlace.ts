const DHAKA = { lat: 23.8103, lng: 90.4125 }

/** The place that the nearby feed is around: the capital, until people can choose their own. */
export const useAppLocation = () => DHAKA
