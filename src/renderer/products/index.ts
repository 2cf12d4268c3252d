export {
  productStore,
  useFutureProductProfiles,
  useInitializeProducts,
  useProductProfiles,
  useProductProfilesQuery,
  useProductRuntime,
  useProductStore,
  useRefreshProductProfiles,
} from './product-runtime';
